import { codeNow } from '~/backend/server/auth/oneTimeCodes'
import type { Sql } from '~/backend/server/database/database'

export type CurrentCode = { name: string; email: string; code: string }

/** What the authenticators of sample people show at this moment. Addresses under `.example` belong to nobody else. */
export async function codesNow(sql: Sql, now = new Date()): Promise<CurrentCode[]> {
  const factors = await sql.query<{ name: string | null; email: string; secret: string }>(
    `select p.display_name as name, u.email, f.secret from auth.mfa_factors f
     join auth.users u on u.id = f.user_id left join profiles p on p.user_id = u.id
     where f.status = 'verified' and f.factor_type = 'totp' and u.email like '%.example' order by f.created_at limit 20`,
  )
  return factors.map(({ name, email, secret }) => ({ name: name ?? email, email, code: codeNow(secret, now) }))
}
