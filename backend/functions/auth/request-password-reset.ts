import * as v from 'valibot'
import { accountByEmail, type Account } from '~/backend/server/auth/accounts'
import { email } from '~/backend/server/auth/authCall'
import { mailLink } from '~/backend/server/auth/mailLink'
import { edgeFunction, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { pageLink } from './signIn/pageLink'

const wish = v.object({
  email,
  is_oauth_setup: v.nullish(v.boolean()),
  /** The workspace whose administrator asks for a member. */
  workspaceId: v.nullish(v.pipe(v.string(), v.uuid())),
})

/** Whether the address is the caller's own, or that of a member whose workspace they administrate. */
async function mayKnow(account: Account, workspaceId: string | null | undefined, call: FunctionCall): Promise<boolean> {
  if (account.id === call.userId) return true
  if (!call.userId || !workspaceId) return false
  const members = await call.asCaller((sql) =>
    sql.query(
      `select id from memberships m where user_id = $1 and workspace_id = $2 and is_live(m)
         and workspace_id in (select my_workspaces('members', 'contribute'))`,
      [account.id, workspaceId],
    ),
  )
  return members.length > 0
}

/** The provider by which somebody signs in who has no password to forget. */
const providerOf = ({ encrypted_password, raw_app_meta_data: { providers } }: Account) =>
  encrypted_password ? undefined : providers?.find((provider) => provider !== 'email')

/** Mails a link to choose a password. The answer says nothing about the account, except to its owner and administrators. */
export default edgeFunction(async (call) => {
  const given = await readBody(call.request, wish)
  const account = given.is_oauth_setup ? undefined : await accountByEmail(call.backend.database, given.email)
  const provider = account && providerOf(account)
  if (provider && (await mayKnow(account, given.workspaceId, call))) return { error: 'oauth_only', provider }
  const link = (token: string) => pageLink('/auth/reset-password', { token }, undefined, call.backend)
  await mailLink({ kind: 'recovery', email: given.email, hasCode: false, link }, call)
  return { sent: true }
})
