import { isHarmless } from '~/packages/core/files/isHarmless'
import { fileType, isScript } from './fileType'
import type { StoredFiles } from './storedFiles'
import type { StoredObject } from './storedObject'

function headersOf({ metadata, name }: StoredObject, url: URL, isPublic: boolean): Headers {
  const { cacheControl, eTag, lastModified } = metadata
  const type = fileType(metadata.mimetype)
  const headers = new Headers({
    'content-type': isScript(type) ? 'text/plain; charset=utf-8' : type,
    'cache-control': `${isPublic ? 'public' : 'private'}, ${cacheControl}`,
    etag: eTag,
    'last-modified': new Date(lastModified).toUTCString(),
    'accept-ranges': 'bytes',
    'x-content-type-options': 'nosniff',
  })
  // It opens in a sandbox: no scripts, no sign-in, no origin.
  if (!isHarmless(type)) headers.set('content-security-policy', 'sandbox')
  const download = url.searchParams.get('download')
  if (download !== null) {
    const fileName = download || name.split('/').pop() || 'file'
    headers.set('content-disposition', `attachment; filename*=UTF-8''${encodeURIComponent(fileName)}`)
  }
  return headers
}

type Range = { start: number; end: number }

/** The part of a file that a request asks for; null when the file has no such part. */
export function rangeOf(header: string | null, size: number): Range | undefined | null {
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? []
  if (first === undefined || (!first && !last)) return undefined
  const start = first ? Number(first) : Math.max(0, size - Number(last))
  const end = first && last ? Math.min(Number(last), size - 1) : size - 1
  return start <= end ? { start, end } : null
}

/** Answers with the bytes of a file, a part of them, or the word that the browser still has the newest. */
export function download(
  request: Request,
  url: URL,
  object: StoredObject,
  isPublic: boolean,
  files: StoredFiles,
): Response {
  const headers = headersOf(object, url, isPublic)
  const { size, eTag } = object.metadata
  if (request.headers.get('if-none-match')?.split(/,\s*/).includes(eTag))
    return new Response(null, { status: 304, headers })
  const isCurrent = (request.headers.get('if-range') ?? eTag) === eTag
  const range = isCurrent ? rangeOf(request.headers.get('range'), size) : undefined
  if (range === null) {
    headers.set('content-range', `bytes */${size}`)
    return new Response(null, { status: 416, headers })
  }
  const { start, end } = range ?? { start: 0, end: size - 1 }
  if (range) headers.set('content-range', `bytes ${start}-${end}/${size}`)
  headers.set('content-length', String(end - start + 1))
  const hasBody = request.method !== 'HEAD' && size > 0
  return new Response(hasBody ? files.read(object.version, start, end) : null, { status: range ? 206 : 200, headers })
}
