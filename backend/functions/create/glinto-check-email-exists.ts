import * as v from 'valibot'
import { accountByEmail } from '~/backend/server/auth/accounts'
import { email } from '~/backend/server/auth/authCall'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'

const tries = sharedLimiter('known address', 10, 60 * 60_000)

/** Whether an address has an account, so that the way in can ask for its password. Nobody can ask for many. */
export default edgeFunction(async ({ request, from, backend }) => {
  const asked = await readBody(request, v.object({ email }))
  if (!(await tries.take(backend.database, from)))
    throw new FunctionProblem(429, 'Too many attempts. Try again in an hour')
  return { exists: (await accountByEmail(backend.database, asked.email)) !== undefined }
})
