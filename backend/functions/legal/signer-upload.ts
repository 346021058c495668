import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { openLink, perMinute } from '~/backend/server/links/openLink'
import { readBytes } from '~/backend/server/readText'
import { attachmentFolder } from './signing/attachments'
import { isProven, readSigner, stateOf } from './signing/readSigner'
import { storeSealed } from './signing/storeSealed'

const tries = perMinute(20)
const largest = 20_000_000

/** Takes a file that somebody attaches while they sign, as the body of the request. */
export default edgeFunction(async (call) => {
  const query = new URL(call.request.url).searchParams
  const link = await openLink(call, 'signing', { link: query.get('link') ?? '' }, tries)
  const signer = await call.asService(async (sql) => {
    const found = await readSigner(sql, link.id)
    const state = stateOf(found, await isProven(sql, call.backend.secrets, found, query.get('proof')))
    if (state !== 'open') throw new FunctionProblem(409, 'This document is not open to you now')
    return found
  })
  const bytes = await readBytes(call.request, largest)
  if (!bytes) throw new FunctionProblem(413, 'The file is larger than 20 MB')
  if (bytes.length === 0) throw new FunctionProblem(400, 'The file is empty')
  // Only signs that a hosted storage takes in a path.
  const name = (query.get('name') ?? '')
    .normalize('NFKD')
    .replaceAll(/[^\w .()-]+/g, '')
    .trim()
    .slice(-120)
  const storageKey = `${attachmentFolder(signer)}${crypto.randomUUID()}/${/\w/.test(name) ? name : 'file'}`
  const type = call.request.headers.get('content-type') ?? 'application/octet-stream'
  await storeSealed(call.backend, call.asService, storageKey, async () => ({ type, bytes }))
  return { storageKey }
})
