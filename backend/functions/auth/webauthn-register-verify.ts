import * as v from 'valibot'
import { endSessionsWithoutFactor, raiseSession } from '~/backend/server/auth/raiseSession'
import { currentSession } from '~/backend/server/auth/sessions'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { takeChallenge } from './securityKeys/challenges'
import { newCredential, readNewKey } from './securityKeys/keyAnswers'

const answer = v.object({
  registrationId: v.pipe(v.string(), v.uuid()),
  credential: newCredential,
  deviceName: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(100)),
})

/** Adds the security key that the caller's browser has just asked. From then on signing in asks for a second factor. */
export default edgeFunction(async ({ request, userId, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { registrationId, credential, deviceName } = await readBody(request, answer)
  const { session } = await currentSession(request, backend)
  const challenge = await asService((sql) => takeChallenge(sql, registrationId, userId, 'register'))
  const { credential_id, public_key, counter } = readNewKey(credential, challenge, backend.address)
  await asService(async (sql) => {
    const [factor] = await sql.query<{ id: string }>(
      `insert into auth.mfa_factors (user_id, friendly_name, factor_type, status, secret)
       values ($1, $2, 'webauthn', 'verified', '') returning id`,
      [userId, deviceName],
    )
    await sql.query(
      `insert into webauthn_credentials (id, user_id, device_name, credential_id, public_key, counter)
       values ($1, $2, $3, $4, $5, $6)`,
      [factor?.id, userId, deviceName, credential_id, JSON.stringify(public_key), counter],
    )
    await raiseSession(sql, session, 'webauthn')
    await endSessionsWithoutFactor(sql, session)
  })
  return {}
})
