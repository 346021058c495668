import type { Sql } from '~/backend/server/database/database'

type ContactAddress = { street: string; postal_code: string; city: string; state?: string; country: string }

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
  /** For whom they buy. */
  company?: string
  /** Where papers for them go. */
  address?: ContactAddress | null
}

/** The contact with an address, known or new. Strangers may have typed it: what is known already stays as it is. */
export async function contactOf(sql: Sql, { workspaceId, ownerId, ...person }: Person): Promise<string> {
  const [contact] = await sql.query<{ id: string }>('select internal.contact_of($1, $2) as id', [
    workspaceId,
    JSON.stringify({ ...person, owner_id: ownerId }),
  ])
  return contact!.id
}
