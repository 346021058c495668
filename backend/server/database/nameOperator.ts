import type { Database } from './database'

/** Gives somebody who has an account here the whole platform to run, as the setting says at each start. */
export async function nameOperator(database: Database, email: string | undefined): Promise<void> {
  if (!email) return
  const named = await database.query(
    `insert into platform_users (user_id, role) select p.user_id, 'super_admin' from profiles p join auth.users u on u.id = p.user_id
     where lower(u.email) = lower($1) and u.email_confirmed_at is not null
     on conflict (user_id) do update set role = excluded.role, is_active = true returning user_id`,
    [email],
  )
  if (named.length === 0) console.warn(`PLATFORM_OPERATOR: nobody has an account with the address ${email} yet`)
}
