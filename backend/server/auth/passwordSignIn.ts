import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { accountByEmail, type Account } from './accounts'
import { email, readBody, type AuthHandler } from './authCall'
import { AuthProblem } from './authProblem'
import { hashPassword, isPassword } from './passwords'
import { sessionAnswer, startSession } from './sessions'

const credentials = v.object({ email, password: v.pipe(v.string(), v.maxLength(1000)) })
const newcomer = v.object({ ...credentials.entries, data: v.optional(v.record(v.string(), v.unknown()), {}) })

/** Takes as long for an unknown address as for a known one. */
const decoy = hashPassword('nobody has this password')

export function checkNewPassword(password: string): void {
  if (password.length < 8) throw new AuthProblem(422, 'weak_password', 'A password needs at least 8 characters')
}

export const signInWithPassword: AuthHandler = async ({ request, backend }) => {
  const given = await readBody(request, credentials)
  const account = await accountByEmail(backend.database, given.email)
  const isRight = await isPassword(given.password, account?.encrypted_password ?? (await decoy))
  if (!account || !isRight) throw new AuthProblem(400, 'invalid_credentials', 'Invalid login credentials')
  const session = await backend.database.transaction(service, (sql) =>
    startSession(sql, account, 'password', request.headers.get('user-agent')),
  )
  return sessionAnswer(session, account, backend)
}

export const signUp: AuthHandler = async ({ request, backend }) => {
  const given = await readBody(request, newcomer)
  checkNewPassword(given.password)
  const hash = await hashPassword(given.password)
  const { account, session } = await backend.database.transaction(service, async (sql) => {
    const [created] = await sql.query<Account>(
      `insert into auth.users (email, encrypted_password, email_confirmed_at, raw_user_meta_data)
       values ($1, $2, now(), $3) on conflict do nothing returning *`,
      [given.email, hash, given.data],
    )
    if (!created) throw new AuthProblem(422, 'user_already_exists', 'There is an account with this address')
    return {
      account: created,
      session: await startSession(sql, created, 'password', request.headers.get('user-agent')),
    }
  })
  return sessionAnswer(session, account, backend)
}
