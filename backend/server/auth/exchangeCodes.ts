import { createHash, randomBytes } from 'node:crypto'
import type { Sql } from '~/backend/server/database/database'

export type SignIn = { user_id: string; method: string }

const hashOf = (text: string) => createHash('sha256').update(text).digest('base64url')

/** A code that stands for a sign-in for five minutes, worth something only together with the secret behind `challenge`. */
export async function newExchangeCode(sql: Sql, { user_id, method }: SignIn, challenge: string): Promise<string> {
  const code = randomBytes(24).toString('base64url')
  await sql.query('delete from auth.exchange_codes where expires_at < now()')
  await sql.query(
    `insert into auth.exchange_codes (code_hash, code_challenge, user_id, method, expires_at)
     values ($1, $2, $3, $4, now() + interval '5 minutes')`,
    [hashOf(code), challenge, user_id, method],
  )
  return code
}

export async function spendExchangeCode(sql: Sql, code: string, verifier: string): Promise<SignIn | undefined> {
  const [signIn] = await sql.query<SignIn>(
    `delete from auth.exchange_codes where code_hash = $1 and code_challenge = $2 and expires_at > now()
     returning user_id, method`,
    [hashOf(code), hashOf(verifier)],
  )
  return signIn
}
