import { createHmac, randomBytes, randomInt } from 'node:crypto'
import type { Sql } from '~/backend/server/database/database'
import type { Newcomer } from './accounts'
import { AuthProblem } from './authProblem'

/** What a mailed link is for: to confirm a new account, to sign in, or to choose a new password. */
export type MailKind = 'signup' | 'magiclink' | 'recovery'

/** The mail of an invitation proves the address as well. A new address is confirmed by a link that signs nobody in. */
type TokenKind = MailKind | 'invite' | 'address'

type Waiting = Omit<Newcomer, 'email'>

type MailedTokenWish = { email: string; kind: TokenKind; newcomer?: Waiting; codeChallenge?: string }

export type MailedToken = {
  email: string
  kind: TokenKind
  newcomer: Waiting
  code_challenge: string | null
  expires_at: string
  used_at: string | null
}

const minutes: Record<TokenKind, number> = {
  signup: 24 * 60,
  magiclink: 15,
  recovery: 60,
  invite: 7 * 24 * 60,
  address: 24 * 60,
}

const hashOf = (text: string, key: string) => createHmac('sha256', key).update(`mailed:${text}`).digest('hex')

/** Makes a link's token and a code to type; either one may be used, once. */
export async function newMailedToken(
  sql: Sql,
  { email, kind, newcomer, codeChallenge }: MailedTokenWish,
  key: string,
): Promise<{ token: string; code: string }> {
  const token = randomBytes(24).toString('base64url')
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  // Six digits are too few for a day or a week.
  const codeHash = hashOf(email + (kind === 'invite' || kind === 'address' ? token : code), key)
  await sql.query(`delete from auth.mailed_tokens where created_at < now() - interval '8 days'`)
  // Of the codes that were mailed only the last one counts.
  await sql.query(
    `update auth.mailed_tokens set code_hash = '' where email = $1 and (kind = 'recovery') = ($2 = 'recovery')`,
    [email, kind],
  )
  await sql.query(
    `insert into auth.mailed_tokens (email, kind, token_hash, code_hash, newcomer, code_challenge, expires_at)
     values ($1, $2, $3, $4, $5, $6, now() + $7 * interval '1 minute')`,
    [email, kind, hashOf(token, key), codeHash, newcomer ?? {}, codeChallenge, minutes[kind]],
  )
  return { token, code }
}

export async function findMailedToken(sql: Sql, token: string, key: string): Promise<MailedToken | undefined> {
  const [found] = await sql.query<MailedToken>('select * from auth.mailed_tokens where token_hash = $1 for update', [
    hashOf(token, key),
  ])
  return found
}

/** A code with the address it went to. */
type GivenCode = { email: string; code: string }

async function findMailedCode(sql: Sql, { email, code }: GivenCode, key: string): Promise<MailedToken | undefined> {
  const [found] = await sql.query<MailedToken>(
    'select * from auth.mailed_tokens where email = $1 and code_hash = $2 order by created_at desc limit 1 for update',
    [email, hashOf(email + code, key)],
  )
  return found
}

/** Why a link cannot be used; undefined when it can. */
export function linkProblem(token: MailedToken | undefined, now: Date): 'unknown' | 'used' | 'expired' | undefined {
  if (!token) return 'unknown'
  if (token.used_at) return 'used'
  return new Date(token.expires_at) <= now ? 'expired' : undefined
}

const problemTexts = {
  unknown: 'This link or code is not valid',
  used: 'This link has been used already',
  expired: 'This link has run out',
}

/** Uses up a token, and with it the others of its kind that went to the same address. */
export async function spendMailedToken(
  sql: Sql,
  given: { type: string; token: string } | ({ type: string } & GivenCode),
  key: string,
): Promise<MailedToken> {
  const found = 'token' in given ? await findMailedToken(sql, given.token, key) : await findMailedCode(sql, given, key)
  // Confirming an address and signing in prove the same, so the client may call one the other.
  const isMeant = found?.kind !== 'address' && (given.type === 'recovery') === (found?.kind === 'recovery')
  const problem = linkProblem(isMeant ? found : undefined, new Date())
  if (problem || !found) throw new AuthProblem(403, 'otp_expired', problemTexts[problem ?? 'unknown'])
  await sql.query('update auth.mailed_tokens set used_at = now() where email = $1 and kind = $2 and used_at is null', [
    found.email,
    found.kind,
  ])
  return found
}
