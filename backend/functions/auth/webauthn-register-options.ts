import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { newChallenge } from './securityKeys/challenges'

type Person = { email: string; display_name: string | null; known: string[] }

/** What the browser needs to add a security key to the caller's account. */
export default edgeFunction(async ({ request, userId, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  await readBody(request, v.object({ deviceName: v.string() }))
  return asService(async (sql) => {
    const [person] = await sql.query<Person>(
      `select u.email, p.display_name, array(select credential_id from webauthn_credentials where user_id = u.id) as known
       from auth.users u left join profiles p on p.user_id = u.id where u.id = $1`,
      [userId],
    )
    if (!person) throw new FunctionProblem(404, 'This account no longer exists')
    const { id, challenge, host } = await newChallenge(sql, { userId, purpose: 'register', request, backend })
    return {
      registrationId: id,
      publicKey: {
        challenge,
        rp: { id: host, name: 'Zorvex' },
        user: {
          id: Buffer.from(userId).toString('base64url'),
          name: person.email,
          displayName: person.display_name || person.email,
        },
        pubKeyCredParams: [-7, -8, -257].map((alg) => ({ type: 'public-key' as const, alg })),
        excludeCredentials: person.known.map((known) => ({ type: 'public-key' as const, id: known })),
        authenticatorSelection: { residentKey: 'discouraged' as const, userVerification: 'preferred' as const },
        attestation: 'none' as const,
        timeout: 300_000,
      },
    }
  })
})
