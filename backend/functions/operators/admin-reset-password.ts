import * as v from 'valibot'
import { pageLink } from '~/backend/functions/auth/signIn/pageLink'
import { mailLink } from '~/backend/server/auth/mailLink'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { requireOperator } from './rollout/requireOperator'

const wish = v.object({ action: v.literal('send_magic_link'), userId: v.pipe(v.string(), v.uuid()) })

/** Mails somebody a link that signs them in. Whoever asks for it never sees the link. */
export default edgeFunction(async (call) => {
  const { userId } = await readBody(call.request, wish)
  const actor = await requireOperator(call, 'people.edit')
  const [account] = await call.asService((sql) =>
    sql.query<{ email: string }>('select email from auth.users where id = $1', [userId]),
  )
  if (!account) throw new FunctionProblem(404, 'This account is deleted already')
  const link = (token_hash: string, type: string) =>
    pageLink('/auth/confirm', { token_hash, type, email: account.email }, undefined, call.backend)
  await mailLink({ kind: 'magiclink', email: account.email, isProven: true, link }, call)
  await call.asService((sql) =>
    sql.query(
      `insert into acc_activity_log (action, resource, actor_user_id, target_user_id, details)
       values ('sign_in_link_sent', 'account', $1, $2, jsonb_build_object('email', $3::text))`,
      [actor, userId, account.email],
    ),
  )
  return { sent: true }
})
