import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { readBytes } from '~/backend/server/readText'
import { storeSealed } from './storeSealed'

const largest = 20_000_000

/** Stores the body of a request as a file that somebody attaches while they sign. */
export async function storeAttachment(call: FunctionCall, folder: string): Promise<{ storageKey: string }> {
  const bytes = await readBytes(call.request, largest)
  if (!bytes) throw new FunctionProblem(413, 'The file is larger than 20 MB')
  if (bytes.length === 0) throw new FunctionProblem(400, 'The file is empty')
  // Only signs that a hosted storage takes in a path.
  const name = (new URL(call.request.url).searchParams.get('name') ?? '')
    .normalize('NFKD')
    .replaceAll(/[^\w .()-]+/g, '')
    .trim()
    .slice(-120)
  const storageKey = `${folder}${crypto.randomUUID()}/${/\w/.test(name) ? name : 'file'}`
  const type = call.request.headers.get('content-type') ?? 'application/octet-stream'
  await storeSealed(call.backend, call.asService, storageKey, async () => ({ type, bytes }))
  return { storageKey }
}
