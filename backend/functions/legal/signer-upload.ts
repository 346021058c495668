import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { openLink, perMinute } from '~/backend/server/links/openLink'
import { attachmentFolder } from './signing/attachments'
import { isProven, readSigner, stateOf } from './signing/readSigner'
import { storeAttachment } from './signing/storeAttachment'
import { attachedTo, openVisit } from './signLinks/visits'

const tries = perMinute(20)
/** Anybody with a mailbox can sign by a public link. */
const filesOfEntry = sharedLimiter('sign link files', 30, 24 * 3_600_000)

/** Takes a file that somebody attaches while they sign, as the body of the request: an envelope, or by a public link. */
export default edgeFunction(async (call) => {
  const query = new URL(call.request.url).searchParams
  if (query.has('visit')) {
    const entry = await openVisit(call, query.get('visit'), tries)
    if (entry.status !== 'in_progress') throw new FunctionProblem(409, 'This document is not open to you now')
    if (!(await filesOfEntry.take(call.backend.database, entry.id))) {
      throw new FunctionProblem(429, 'No more files can be attached here today')
    }
    return storeAttachment(call, attachedTo(entry))
  }
  const link = await openLink(call, 'signing', { link: query.get('link') ?? '' }, tries)
  const signer = await call.asService(async (sql) => {
    const found = await readSigner(sql, link.id)
    const state = stateOf(found, await isProven(sql, call.backend.secrets, found, query.get('proof')))
    if (state !== 'open') throw new FunctionProblem(409, 'This document is not open to you now')
    return found
  })
  return storeAttachment(call, attachmentFolder(signer))
})
