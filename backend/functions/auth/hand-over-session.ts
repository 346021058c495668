import { branchSession, currentSession, sessionAnswer } from '~/backend/server/auth/sessions'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** Signs the caller in at another host or application of the platform, where a code was entered with it. */
export default edgeFunction(async ({ request, userId, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { session, account } = await currentSession(request, backend)
  return sessionAnswer(await asService((sql) => branchSession(sql, session)), account, backend)
})
