import { randomBytes } from 'node:crypto'
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { ownAddress } from '~/backend/server/ownAddress'

type Purpose = 'register' | 'answer' | 'sign'
export type Challenge = { id: string; challenge: string; host: string }

/** Something new for a key to sign. Keys belong to the name under which the page is open. */
export async function newChallenge(
  sql: Sql,
  { userId, purpose, request, backend }: { userId: string; purpose: Purpose; request: Request; backend: Backend },
): Promise<Challenge> {
  const host = new URL(ownAddress(request.headers.get('origin'), backend.address)).hostname
  await sql.query('delete from internal.webauthn_challenges where expires_at < now()')
  const [made] = await sql.query<Challenge>(
    `insert into internal.webauthn_challenges (user_id, purpose, challenge, host) values ($1, $2, $3, $4)
     returning id, challenge, host`,
    [userId, purpose, randomBytes(32).toString('base64url'), host],
  )
  return made!
}

/** Uses up a challenge. */
export async function takeChallenge(sql: Sql, id: string, userId: string, purpose: Purpose): Promise<Challenge> {
  const [taken] = await sql.query<Challenge>(
    `delete from internal.webauthn_challenges where id = $1 and user_id = $2 and purpose = $3 and expires_at > now()
     returning id, challenge, host`,
    [id, userId, purpose],
  )
  if (!taken) throw new FunctionProblem(400, 'This took too long. Try again')
  return taken
}
