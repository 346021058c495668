import type { Sql } from '~/backend/server/database/database'

type Key = { user_id: string; credential_id: string }

/** The passkeys of the account that has confirmed the signer's address. No other device can speak for them. */
export const keysOfSigner = (sql: Sql, { email }: { email: string }): Promise<Key[]> =>
  sql.query<Key>(
    `select k.user_id, k.credential_id from webauthn_credentials k join auth.users u on u.id = k.user_id
     where lower(u.email) = lower($1) and u.email_confirmed_at is not null`,
    [email],
  )
