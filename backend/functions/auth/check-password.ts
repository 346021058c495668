import * as v from 'valibot'
import { accountById } from '~/backend/server/auth/accounts'
import { password } from '~/backend/server/auth/authCall'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { isOwnPassword } from './identity/ownPassword'

/** Whether the caller knows the password of their account. Signing in again would end what they have open. */
export default edgeFunction(async ({ request, userId, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const given = await readBody(request, v.object({ password }))
  const account = await accountById(backend.database, userId)
  return { is_right: account !== undefined && (await isOwnPassword(backend.database, account, given.password)) }
})
