import type { Sql } from '~/backend/server/database/database'

type Factor = { id: string; friendly_name: string | null; factor_type: string; status: 'verified' | 'unverified' }

export type Account = {
  id: string
  email: string
  encrypted_password: string | null
  email_confirmed_at: string | null
  last_sign_in_at: string | null
  raw_app_meta_data: { providers?: string[]; [name: string]: unknown }
  raw_user_meta_data: Record<string, unknown>
  created_at: string
  updated_at: string
  factors: Factor[]
}

/** An account that does not exist yet. */
export type Newcomer = {
  email: string
  passwordHash?: string | null
  /** Where the password was typed: it counts for whoever confirms the address there, as anybody may type any address. */
  browser?: string
  /** Somebody chose a password that does not count: the page asks for one. */
  needsPassword?: boolean
  data?: Record<string, unknown>
  provider?: string
}

const read = `select to_jsonb(u) || jsonb_build_object('factors', coalesce((
    select jsonb_agg(to_jsonb(f) - 'secret' - 'user_id' - 'last_step' order by f.created_at)
    from auth.mfa_factors f where f.user_id = u.id), '[]')) as account
  from auth.users u`

export async function accountByEmail(sql: Sql, email: string): Promise<Account | undefined> {
  const [row] = await sql.query<{ account: Account }>(`${read} where lower(u.email) = lower($1)`, [email])
  return row?.account
}

export async function accountById(sql: Sql, id: string): Promise<Account | undefined> {
  const [row] = await sql.query<{ account: Account }>(`${read} where u.id = $1`, [id])
  return row?.account
}

/** The account of an address that its owner has just proved to have, made when there is none. */
export async function openAccount(sql: Sql, newcomer: Newcomer): Promise<Account> {
  const { email, passwordHash = null, data = {}, provider = 'email', needsPassword } = newcomer
  await sql.query(
    `insert into auth.users (email, encrypted_password, email_confirmed_at, raw_user_meta_data, raw_app_meta_data)
     values ($1, $2, now(), $3, $4) on conflict do nothing`,
    [email, passwordHash, data, { provider, providers: [provider], needs_password: needsPassword }],
  )
  const account = await accountByEmail(sql, email)
  if (!account) throw new Error('An account that was just made is missing')
  return account
}

export function hasAuthenticator(account: Account): boolean {
  return account.factors.some((factor) => factor.status === 'verified')
}

/** The account as the client knows it. */
export function userOf(account: Account) {
  const providers = account.raw_app_meta_data.providers ?? ['email']
  return {
    id: account.id,
    aud: 'authenticated',
    role: 'authenticated',
    email: account.email,
    email_confirmed_at: account.email_confirmed_at,
    confirmed_at: account.email_confirmed_at,
    last_sign_in_at: account.last_sign_in_at,
    phone: '',
    app_metadata: { provider: providers[0], providers, ...account.raw_app_meta_data },
    user_metadata: account.raw_user_meta_data,
    identities: providers.map((provider) => ({
      id: account.id,
      identity_id: account.id,
      user_id: account.id,
      provider,
      identity_data: { email: account.email, sub: account.id },
    })),
    factors: account.factors,
    is_anonymous: false,
    created_at: account.created_at,
    updated_at: account.updated_at,
  }
}
