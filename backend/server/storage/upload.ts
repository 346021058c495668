import type { Backend } from '~/backend/server/backend'
import { countSent } from '~/backend/server/countSent'
import type { Caller } from '~/backend/server/database/database'
import { fileType } from './fileType'
import { readForm } from './readForm'
import { badRequest, problemOf, tooLarge, tooMuchToday, wrongKind } from './storageProblem'
import { bucketOf, saveObject, type Bucket, type NewObject, type Place } from './storedObject'

type Upload = { place: Place; caller: Caller; replace: boolean }
/** By a link somebody else may send what is stored in the name of the caller. */
type Sent = Upload & { sender?: Caller }
type Received = { type: string; cacheControl: string; userMetadata: string; file: { version: string; size: number } }

export const ownerOf = (caller: Caller) => (typeof caller.claims.sub === 'string' ? caller.claims.sub : null)

export function storedDetails(
  type: string,
  size: number,
  cacheControl: string,
  version: string,
): NewObject['metadata'] {
  const lastModified = new Date().toISOString()
  return {
    eTag: `"${version}"`,
    size,
    mimetype: fileType(type),
    cacheControl,
    lastModified,
    contentLength: size,
    httpStatusCode: 200,
  }
}

/** Stores the body of a request as a file: under the rules of the caller, and whole or not at all. */
export async function upload(
  request: Request,
  { place, caller, replace, sender = caller }: Sent,
  backend: Backend,
): Promise<{ id: string }> {
  const { database, files } = backend
  const bucket = await bucketOf(database, place.bucket)
  await checkRight({ place, caller, replace }, backend)
  const received = await receive(request, bucket, sender, backend)
  const { version, size } = received.file
  try {
    const kinds = bucket.allowed_mime_types
    if (kinds && !kinds.includes(fileType(received.type))) throw wrongKind()
    const object = {
      owner_id: ownerOf(caller),
      version,
      metadata: storedDetails(received.type, size, received.cacheControl, version),
      user_metadata: readMetadata(received.userMetadata),
    }
    const { id, replaced } = await database.transaction(caller, (sql) => saveObject(sql, place, object, replace))
    if (replaced) await files.remove([replaced])
    return { id }
  } catch (error) {
    await files.discard([version])
    throw problemOf(error)
  }
}

function readMetadata(text: string): Record<string, unknown> {
  try {
    return JSON.parse(text)
  } catch {
    throw badRequest('The metadata is not JSON')
  }
}

class Allowed extends Error {}

/** Tries the row without keeping it, so that nobody sends a film only to hear that it is refused. */
export async function checkRight({ place, caller, replace }: Upload, { database }: Backend): Promise<void> {
  const trial = {
    owner_id: ownerOf(caller),
    version: crypto.randomUUID(),
    metadata: storedDetails('', 0, '', ''),
    user_metadata: {},
  }
  try {
    await database.transaction(caller, async (sql) => {
      await saveObject(sql, place, trial, replace)
      throw new Allowed()
    })
  } catch (error) {
    if (!(error instanceof Allowed)) throw problemOf(error)
  }
}

/** What somebody sends without saying how much it is, is counted as it comes. */
async function* counted(bytes: AsyncIterable<Uint8Array>, sender: Caller, { database }: Backend) {
  let isLeft = true
  for await (const piece of bytes) {
    isLeft &&= await countSent(database, sender, piece.length)
    // The rest is read all the same, or the sender would not hear why.
    if (isLeft) yield piece
  }
  if (!isLeft) throw tooMuchToday()
}

async function receive(request: Request, bucket: Bucket, sender: Caller, backend: Backend): Promise<Received> {
  const limit = bucket.file_size_limit ?? 50 * 1024 * 1024
  const sentType = request.headers.get('content-type') ?? 'application/octet-stream'
  const sent = request.body ?? new Blob([]).stream()
  // A form is a little longer than its file.
  if (Number(request.headers.get('content-length')) > limit + 100_000) {
    // A sender who is cut off in the middle does not hear why.
    await sent.pipeTo(new WritableStream())
    throw tooLarge()
  }
  const body = request.headers.has('transfer-encoding') ? counted(sent, sender, backend) : sent
  const keep = (bytes: AsyncIterable<Uint8Array>) => backend.files.store(bytes, limit)
  if (sentType.startsWith('multipart/form-data')) {
    const { fields, type, file } = await readForm(sentType, body, keep)
    const cacheControl = `max-age=${Number(fields.get('cacheControl') ?? 3600)}`
    return { type, cacheControl, userMetadata: fields.get('metadata') ?? '{}', file }
  }
  return {
    type: sentType,
    cacheControl: request.headers.get('cache-control') ?? 'no-cache',
    userMetadata: Buffer.from(request.headers.get('x-metadata') ?? 'e30=', 'base64').toString(),
    file: await keep(body),
  }
}
