import type { Backend } from '~/backend/server/backend'
import { service, type Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { upload } from '~/backend/server/storage/upload'
import { extensionOf, fileKinds, validateUploadFile, type UploadPolicy } from '~/packages/core/forms/uploadPolicy'

const bucket = 'form-uploads'

const begins = (bytes: Buffer, hex: string, at = 0) =>
  bytes.subarray(at, at + hex.length / 2).equals(Buffer.from(hex, 'hex'))
const isZip = (bytes: Buffer) => begins(bytes, '504b0304') || begins(bytes, '504b0506')
const isOldOffice = (bytes: Buffer) => begins(bytes, 'd0cf11e0a1b11ae1')
const isMedia = (bytes: Buffer) => bytes.subarray(4, 8).toString('latin1') === 'ftyp'
const isText = (bytes: Buffer) => !bytes.subarray(0, 8000).includes(0)

/** How the files of a kind begin. */
const beginnings: Record<string, (bytes: Buffer) => boolean> = {
  pdf: (bytes) => bytes.subarray(0, 1024).includes('%PDF-'),
  png: (bytes) => begins(bytes, '89504e470d0a1a0a'),
  jpg: (bytes) => begins(bytes, 'ffd8ff'),
  gif: (bytes) => bytes.subarray(0, 4).toString('latin1') === 'GIF8',
  webp: (bytes) => begins(bytes, '52494646') && begins(bytes, '57454250', 8),
  heic: isMedia,
  mp4: isMedia,
  mov: (bytes) => isMedia(bytes) || /^(moov|mdat|wide|free)$/.test(bytes.subarray(4, 8).toString('latin1')),
  txt: isText,
  csv: isText,
  doc: isOldOffice,
  xls: isOldOffice,
  ppt: isOldOffice,
}

/** Whether a file is what its name says. */
export function isWhatItSays(name: string, bytes: Buffer): boolean {
  const extension = extensionOf(name)
  if (!(extension in fileKinds)) return false
  return (beginnings[extension === 'jpeg' ? 'jpg' : extension] ?? isZip)(bytes)
}

/** As tickets name their files. */
export type VisitorFile = { filename: string; size: number; content_type: string; storage_key: string; bucket: string }

type Sent = { folder: string; name: string; bytes: Buffer; policy: UploadPolicy; about?: Record<string, string> }

/** Stores what somebody outside sends, once it is of a kind that is taken there. */
export async function storeVisitorFile(
  backend: Backend,
  { folder, name, bytes, policy, about }: Sent,
): Promise<VisitorFile> {
  const filename = name.normalize('NFC').slice(-200)
  const checked = validateUploadFile({ name: filename, size: bytes.length }, policy)
  if (!checked.ok) throw new FunctionProblem(415, checked.error)
  if (!isWhatItSays(filename, bytes)) {
    throw new FunctionProblem(415, policy.validationMessage || 'This file is not what its name says.')
  }
  const extension = extensionOf(filename)
  const storage_key = `${folder}${crypto.randomUUID()}.${extension}`
  const content_type = fileKinds[extension]!
  const metadata = Buffer.from(JSON.stringify({ filename, ...about })).toString('base64')
  const headers = { 'content-type': content_type, 'x-metadata': metadata }
  const request = new Request(backend.address, { method: 'POST', body: new Uint8Array(bytes), headers })
  await upload(request, { place: { bucket, name: storage_key }, caller: service, replace: false }, backend)
  return { filename, size: bytes.length, content_type, storage_key, bucket }
}

type Stored = { name: string; size: number; type: string; about: Record<string, string> }

/** The files that were stored in a folder under these names, as they are, with the field that they are for: a request only says which. */
export async function filesThere(
  sql: Sql,
  folder: string,
  names: string[],
): Promise<{ file: VisitorFile; field?: string }[]> {
  const own = names.filter((name) => name.startsWith(folder))
  const found = await sql.query<Stored>(
    `select name, (metadata ->> 'size')::int as size, metadata ->> 'mimetype' as type, user_metadata as about
     from storage.objects where bucket_id = $1 and name = any ($2)`,
    [bucket, own],
  )
  const byName = new Map(found.map((file) => [file.name, file]))
  return own.flatMap((storage_key) => {
    const stored = byName.get(storage_key)
    if (!stored) return []
    const { size, type, about } = stored
    const file = { filename: about.filename ?? 'file', size, content_type: type, storage_key, bucket }
    return [{ file, field: about.field }]
  })
}
