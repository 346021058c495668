import * as v from 'valibot'
import { chooseWorkspace, currentSession, sessionAnswer } from '~/backend/server/auth/sessions'
import { FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Lets the caller's session work in a workspace from now on, if they belong to it. */
export async function workIn(workspaceId: string, { request, userId, asCaller, asService, backend }: FunctionCall) {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const [place] = await asCaller((sql) =>
    sql.query('select from workspaces where id = $1 and id in (select my_workspaces())', [workspaceId]),
  )
  if (!place) throw new FunctionProblem(403, 'You do not belong to this workspace')
  const { session, account } = await currentSession(request, backend)
  return { session: await asService((sql) => chooseWorkspace(sql, session, workspaceId)), account }
}

const wish = v.object({ tenant_id: v.nullish(v.union([v.pipe(v.string(), v.uuid()), v.literal('')])) })

/** Tokens for the wanted workspace, or without one for the place where the caller works already. */
export async function exchangeTokens(call: FunctionCall) {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { tenant_id } = await readBody(call.request, wish)
  const { session, account } = tenant_id
    ? await workIn(tenant_id, call)
    : await currentSession(call.request, call.backend)
  const answer = await sessionAnswer(session, account, call.backend)
  return { ...answer, omnar_role: answer.user.app_metadata.omnar_role }
}
