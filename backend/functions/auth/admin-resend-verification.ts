import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { inAscii } from '~/backend/server/mail/mailable'
import { mailAddressLink, newAddressLink } from './joining/newAddress'
import { memberForAdministrator } from './joining/memberForAdministrator'

const id = v.pipe(v.string(), v.uuid())
const wish = v.object({ workspaceId: id, userId: id, action: v.picklist(['resend_email', 'generate_link']) })

const mailsAnHour = sharedLimiter('new address', 5, 60 * 60_000)

/**
 * Whoever has the link has the address. Nobody may give themselves one that others read, and with it what is shared with them: a company
 * answers only for the mailboxes at its own domains.
 */
async function isOwnDomain({ asService }: FunctionCall, workspaceId: string, email: string): Promise<boolean> {
  const domains = `select from email_domains where workspace_id = $1 and status = 'verified' and domain = split_part($2, '@', 2)`
  return (await asService((sql) => sql.query(domains, [workspaceId, inAscii(email)]))).length > 0
}

/** Mails a member the link that confirms their new address again, or gives it to their administrator. */
export default edgeFunction(async (call) => {
  const { workspaceId, userId, action } = await readBody(call.request, wish)
  const { newEmail } = await memberForAdministrator(call, workspaceId, userId)
  if (!newEmail) return { confirmed: true }
  if (action === 'generate_link') {
    if (!(await isOwnDomain(call, workspaceId, newEmail)))
      throw new FunctionProblem(
        403,
        'A link can only be copied for addresses at a domain that this workspace has verified. Send the email again instead',
      )
    return { link: await call.asService((sql) => newAddressLink(sql, userId, newEmail, call.backend)) }
  }
  if (!(await mailsAnHour.take(call.backend.database, userId))) {
    throw new FunctionProblem(429, 'Too many emails. Try again in an hour')
  }
  await call.asService((sql) => mailAddressLink(sql, userId, newEmail, call.backend))
  return { sent: true }
})
