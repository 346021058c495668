/*
 * Streams a file from another address into storage and answers with a link to the copy. The key is
 * checked before anything is opened; kind and stated length are checked before the upload, and the
 * real length while it runs. The outside file is closed whether the upload succeeds or fails. Only
 * after a stored upload is the removal of a preview planned and the link made.
 */
import { Readable } from 'node:stream'
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { checkedPlace } from '~/backend/server/storage/storedObject'
import { upload } from '~/backend/server/storage/upload'
import { haldenHost, haldenPage } from '~/backend/sample/knowledge/haldenSite/haldenPage'
import { haldenPortrait } from '~/backend/sample/knowledge/haldenSite/haldenPortrait'
import { fetchOutsideFile } from '~/backend/functions/core/fetching/fetchPublicFile'

const body = v.object({
  url: v.string(),
  bucket: v.optional(v.literal('assets'), 'assets'),
  storage_key: v.string(),
  /** To be looked at: the copy stays only if it is listed among the files of a workspace. */
  is_preview: v.optional(v.boolean(), false),
})
/** As long as its link leads there. */
const previewTime = 7 * 24 * 3600 * 1000
const limit = 100 * 1024 * 1024
const tooLarge = () => new FunctionProblem(413, 'The file is larger than 100 MB')

/**
 * Counts the bytes that arrive, because a site may state no length, which is taken as 0 further
 * down.
 */
async function* limited(bytes: AsyncIterable<Uint8Array>) {
  let size = 0
  for await (const piece of bytes) {
    size += piece.length
    if (size > limit) throw tooLarge()
    yield piece
  }
}

type OutsideFile = { type: string; length: number; bytes: AsyncIterable<Uint8Array>; close: () => void }

/** A file of another site. The website of the sample stands nowhere else. */
async function openOutside(address: string): Promise<OutsideFile> {
  // `URL.parse` gives null for a malformed address instead of throwing, so such an address goes on
  // to `fetchOutsideFile`.
  const url = URL.parse(address)
  const own = url?.hostname === haldenHost && (haldenPortrait(url.pathname) ?? haldenPage(url.pathname))
  if (own) {
    // Whatever does not begin as SVG is called `text/html`, which the handler then refuses with
    // 415.
    const type = own.startsWith('<svg') ? 'image/svg+xml' : 'text/html'
    return { type, length: own.length, bytes: Readable.from([Buffer.from(own)]), close: () => undefined }
  }
  const file = await fetchOutsideFile(address)
  const { 'content-type': type = '', 'content-length': length } = file.headers
  // Parameters are cut off the type: `image/png; charset=binary` becomes `image/png`.
  return {
    type: type.split(';')[0]?.trim() ?? '',
    length: Number(length ?? 0),
    bytes: file,
    close: () => file.destroy(),
  }
}

/** Copies a picture, film or sound from another site into the caller's own folder. */
export default edgeFunction(async (call) => {
  const { request, userId, caller, backend } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { url, bucket, storage_key, is_preview } = await readBody(request, body)
  // The slash belongs to the check: without it, an id that merely begins with the caller's would
  // pass.
  if (!storage_key.startsWith(`${userId}/`)) throw new FunctionProblem(403, 'Files go into your own folder')
  const place = checkedPlace(bucket, storage_key)
  const { type: content_type, length, bytes, close } = await openOutside(url)
  // The checks stand inside the `try` so that a refused file is closed, too.
  try {
    if (!/^(image|video|audio)\//.test(content_type))
      throw new FunctionProblem(415, 'This file is not an image, video or sound')
    if (length > limit) throw tooLarge()
    // A request with a stream as its body must state `duplex: 'half'`, or its constructor throws.
    const stored: RequestInit & { duplex: 'half' } = {
      method: 'POST',
      headers: { 'content-type': content_type, 'cache-control': 'max-age=31536000' },
      body: Readable.toWeb(Readable.from(limited(bytes))) as ReadableStream,
      duplex: 'half',
    }
    await upload(new Request(backend.address, stored), { place, caller, replace: false }, backend)
  } finally {
    close()
  }
  // A failed upload has thrown before this, so no removal is planned for it.
  if (is_preview) {
    const at = new Date(Date.now() + previewTime)
    await call.asService((sql) => runLater(sql, 'remove-files', { bucket, names: [storage_key] }, { at }))
  }
  // The size comes from the stored object, not from what the other site stated; without a visible
  // row it is 0.
  const [object] = await call.asCaller((sql) =>
    sql.query<{ size: number }>(
      `select (metadata ->> 'size')::int as size from storage.objects where bucket_id = $1 and name = $2`,
      [bucket, storage_key],
    ),
  )
  const links = await publicLinks(call, bucket, [storage_key])
  return { signed_url: links[storage_key] ?? '', content_type, size: object?.size ?? 0 }
})
