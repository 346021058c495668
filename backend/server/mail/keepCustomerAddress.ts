import type { Sql } from '~/backend/server/database/database'

/** A customer without an address takes the one that was typed for a paper, so that nobody is asked for it with the next one. */
export async function keepCustomerAddress(sql: Sql, contactId: string | null, to: string[]): Promise<void> {
  if (!contactId || to.length !== 1) return
  await sql.query(
    `update hub_contacts c set email = $2 where id = $1 and coalesce(btrim(email), '') = ''
       and not exists (select from hub_contacts o where o.workspace_id = c.workspace_id and lower(o.email) = lower($2))`,
    [contactId, to[0]],
  )
}
