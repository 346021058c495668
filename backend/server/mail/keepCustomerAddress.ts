import type { Sql } from '~/backend/server/database/database'

type Customer = { contact_id: string | null; company_id: string | null }

/** A customer or supplier without an address takes the one that was typed for a paper, so that nobody is asked for it with the next one. */
export async function keepCustomerAddress(sql: Sql, customer: Customer, to: string[]): Promise<void> {
  const { contact_id, company_id } = customer
  if (to.length !== 1) return
  if (contact_id) {
    await sql.query(
      `update hub_contacts c set email = $2 where id = $1 and coalesce(btrim(email), '') = ''
         and not exists (select from hub_contacts o where o.workspace_id = c.workspace_id and lower(o.email) = lower($2))`,
      [contact_id, to[0]],
    )
  } else if (company_id) {
    await sql.query(`update hub_companies set email = $2 where id = $1 and coalesce(btrim(email), '') = ''`, [
      company_id,
      to[0],
    ])
  }
}
