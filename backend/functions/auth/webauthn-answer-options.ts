import { currentSession } from '~/backend/server/auth/sessions'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { newChallenge } from './securityKeys/challenges'

/** What the browser needs to ask a security key, in place of the code of an authenticator. */
export default edgeFunction(async ({ request, asService, backend }) => {
  const { account } = await currentSession(request, backend)
  return asService(async (sql) => {
    const keys = await sql.query<{ credential_id: string }>(
      'select credential_id from webauthn_credentials where user_id = $1',
      [account.id],
    )
    if (keys.length === 0) throw new FunctionProblem(404, 'This account has no security key')
    const { id, challenge, host } = await newChallenge(sql, {
      userId: account.id,
      purpose: 'answer',
      request,
      backend,
    })
    return {
      answerId: id,
      publicKey: {
        challenge,
        rpId: host,
        allowCredentials: keys.map(({ credential_id }) => ({ type: 'public-key' as const, id: credential_id })),
        userVerification: 'preferred' as const,
        timeout: 300_000,
      },
    }
  })
})
