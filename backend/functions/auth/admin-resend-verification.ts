import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { mailAddressLink, newAddressLink } from './joining/newAddress'
import { memberForAdministrator } from './joining/memberForAdministrator'

const id = v.pipe(v.string(), v.uuid())
const wish = v.object({ workspaceId: id, userId: id, action: v.picklist(['resend_email', 'generate_link']) })

const mailsAnHour = sharedLimiter('new address', 5, 60 * 60_000)

/** Mails a member the link that confirms their new address again, or gives it to their administrator. */
export default edgeFunction(async (call) => {
  const { workspaceId, userId, action } = await readBody(call.request, wish)
  const { newEmail } = await memberForAdministrator(call, workspaceId, userId)
  if (!newEmail) return { confirmed: true }
  if (action === 'generate_link') {
    return { link: await call.asService((sql) => newAddressLink(sql, userId, newEmail, call.backend)) }
  }
  if (!(await mailsAnHour.take(call.backend.database, userId))) {
    throw new FunctionProblem(429, 'Too many emails. Try again in an hour')
  }
  await call.asService((sql) => mailAddressLink(sql, userId, newEmail, call.backend))
  return { sent: true }
})
