import type { Sql } from '~/backend/server/database/database'

export type Account = {
  id: string
  email: string
  encrypted_password: string | null
  email_confirmed_at: string | null
  last_sign_in_at: string | null
  raw_app_meta_data: Record<string, unknown>
  raw_user_meta_data: Record<string, unknown>
  created_at: string
  updated_at: string
}

export async function accountByEmail(sql: Sql, email: string): Promise<Account | undefined> {
  const [account] = await sql.query<Account>('select * from auth.users where lower(email) = lower($1)', [email])
  return account
}

export async function accountById(sql: Sql, id: string): Promise<Account | undefined> {
  const [account] = await sql.query<Account>('select * from auth.users where id = $1', [id])
  return account
}

/** The account as the client knows it. */
export function userOf(account: Account) {
  return {
    id: account.id,
    aud: 'authenticated',
    role: 'authenticated',
    email: account.email,
    email_confirmed_at: account.email_confirmed_at,
    confirmed_at: account.email_confirmed_at,
    last_sign_in_at: account.last_sign_in_at,
    phone: '',
    app_metadata: { provider: 'email', providers: ['email'], ...account.raw_app_meta_data },
    user_metadata: account.raw_user_meta_data,
    identities: [],
    is_anonymous: false,
    created_at: account.created_at,
    updated_at: account.updated_at,
  }
}
