import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({ workspaceId: id, accountId: id })

/** Begins to read what has changed in the caller's account. */
export default edgeFunction(async ({ request, userId, asCaller, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspaceId, accountId } = await readBody(request, body)
  const [account] = await asCaller((sql) =>
    sql.query<{ provider: string; sync_status: string }>(
      'select provider, sync_status from mail_email_accounts where workspace_id = $1 and id = $2',
      [workspaceId, accountId],
    ),
  )
  if (!account) throw new FunctionProblem(404, 'This account is no longer connected')
  if (account.provider !== 'microsoft')
    throw new FunctionProblem(400, 'Gmail accounts are send-only — there is no inbox to sync.')
  if (account.sync_status === 'expired') throw new FunctionProblem(409, 'Connect this account again first')
  return asService(async (sql) => {
    const [answer] = await sql.query<{ isAllowed: boolean }>(
      'select internal.allows_mail_accounts($1) as "isAllowed"',
      [workspaceId],
    )
    if (!answer?.isAllowed) throw new FunctionProblem(403, 'This workspace does not allow outside accounts')
    await runLater(sql, 'sync-mail-account', { account_id: accountId }, { key: accountId })
    return { isStarted: true }
  })
})
