import type { Sql } from '~/backend/server/database/database'

type Person = {
  workspaceId: string
  name?: string | null
  email: string
  phone?: string | null
  /** How the company came to know them, where they are new. */
  source: string
  status?: string | null
  /** Who looks after a new one. */
  ownerId?: string | null
}

/** The contact with an address, known or new. Strangers may have typed it: what is known already stays as it is. */
export async function contactOf(sql: Sql, person: Person): Promise<string> {
  const { workspaceId, name, email, phone, source, status, ownerId = null } = person
  // Nobody here has made them, so `created_by` stays empty.
  // Two requests of the same person make them once.
  await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`contact ${workspaceId} ${email}`])
  const [known] = await sql.query<{ id: string }>(
    'select id from hub_contacts where workspace_id = $1 and lower(email) = lower($2) and deleted_at is null order by created_at limit 1',
    [workspaceId, email],
  )
  if (known) return known.id
  const [first, ...rest] = (name || email.split('@')[0]!).trim().split(/\s+/)
  const [made] = await sql.query<{ id: string }>(
    `insert into hub_contacts (workspace_id, first_name, last_name, email, phone, lead_source, lead_status, owner_id)
     values ($1, $2, $3, $4, $5, $6, $7, $8) returning id`,
    [workspaceId, first, rest.join(' ') || null, email, phone || null, source, status || null, ownerId],
  )
  return made!.id
}
