import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { checkProtectedWorkspaceName } from '~/packages/core/hosts/protectedNames'
import { makeWorkspace, newWorkspace } from './onboarding/newWorkspace'

/** Each one may send mail and texts and ask AI, up to limits of its own. */
const workspacesOfPerson = sharedLimiter('new workspaces', 20, 24 * 3_600_000)

/** Makes a workspace for the caller, who owns it. Pressed twice it is one workspace. */
export default edgeFunction(async ({ request, userId, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Your sign-in expired')
  const given = await readBody(request, newWorkspace)
  const { reason } = checkProtectedWorkspaceName(given.name)
  if (reason === 'platform' || (reason === 'brand' && !given.brand_ownership_claim)) {
    throw new FunctionProblem(400, 'This name is protected')
  }
  if (!(await workspacesOfPerson.take(backend.database, userId))) {
    throw new FunctionProblem(429, 'Too many new workspaces for today. Try again tomorrow')
  }
  return { workspace_id: await asService((sql) => makeWorkspace(sql, userId, given)) }
})
