import * as v from 'valibot'
import { raiseSession } from '~/backend/server/auth/raiseSession'
import { currentSession } from '~/backend/server/auth/sessions'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { takeChallenge } from './securityKeys/challenges'
import { checkAnswer, signedAnswer, type StoredKey } from './securityKeys/keyAnswers'

const answer = v.object({ answerId: v.pipe(v.string(), v.uuid()), credential: signedAnswer })

/** Raises the caller's session with a security key. The page renews its tokens after that. */
export default edgeFunction(async ({ request, asService, backend }) => {
  const { session, account } = await currentSession(request, backend)
  const { answerId, credential } = await readBody(request, answer)
  const challenge = await asService((sql) => takeChallenge(sql, answerId, account.id, 'answer'))
  await asService(async (sql) => {
    const [key] = await sql.query<StoredKey & { id: string }>(
      `select id, public_key, counter::int8::float8 as counter from webauthn_credentials
       where user_id = $1 and credential_id = $2 for update`,
      [account.id, credential.id],
    )
    if (!key) throw new FunctionProblem(404, 'This security key does not belong to your account')
    const counter = checkAnswer(credential, key, challenge, backend.address)
    await sql.query('update webauthn_credentials set counter = $2, last_used_at = now() where id = $1', [
      key.id,
      counter,
    ])
    await raiseSession(sql, session, 'webauthn')
  })
  return {}
})
