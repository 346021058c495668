import * as v from 'valibot'
import { accountById } from '~/backend/server/auth/accounts'
import { password } from '~/backend/server/auth/authCall'
import { isPassword } from '~/backend/server/auth/passwords'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'

const tries = sharedLimiter('own password', 10, 15 * 60_000)

/** Whether the caller knows the password of their account. Signing in again would end what they have open. */
export default edgeFunction(async ({ request, userId, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const given = await readBody(request, v.object({ password }))
  if (!(await tries.take(backend.database, userId)))
    throw new FunctionProblem(429, 'Too many wrong passwords. Try again in a few minutes')
  const account = await accountById(backend.database, userId)
  const is_right = Boolean(
    account?.encrypted_password && (await isPassword(given.password, account.encrypted_password)),
  )
  if (is_right) await tries.giveBack(backend.database, userId)
  return { is_right }
})
