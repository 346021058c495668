import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { MailToSend } from './mailToSend'

type Customer = { contact_id: string | null; company_id: string | null; deal_id: string | null }

/** The contacts that a mail goes to, as far as the caller may write in their history, and the deal it is about. */
export async function customersOf(sql: Sql, { workspaceId, to, cc, record }: MailToSend): Promise<Customer[]> {
  const contacts = await sql.query<Customer>(
    `select id as contact_id, company_id, null as deal_id from hub_contacts
     where workspace_id = $1 and workspace_id in (select my_workspaces('crm', 'contribute')) and deleted_at is null
       and (id = $2 or lower(email) = any ($3)) order by id = $2 desc nulls last`,
    [workspaceId, record.contactId, [...to, ...cc].map((address) => address.toLowerCase())],
  )
  const [deal] = await sql.query<Customer>(
    `select contact_id, company_id, id as deal_id from hub_deals
     where workspace_id = $1 and workspace_id in (select my_workspaces('crm', 'contribute')) and id = $2`,
    [workspaceId, record.dealId],
  )
  const isMissing =
    (record.contactId && contacts[0]?.contact_id !== record.contactId) || (record.dealId && deal === undefined)
  if (isMissing) throw new FunctionProblem(403, 'You may not write email from this record')
  if (!deal) return contacts
  const [first, ...others] = contacts
  return [{ ...deal, ...first, deal_id: deal.deal_id }, ...others]
}

/** What the caller calls the people that a mail goes to, by their addresses in small letters. */
export async function namesOf(sql: Sql, { workspaceId, to, cc, bcc }: MailToSend): Promise<Map<string, string>> {
  const found = await sql.query<{ email: string; name: string }>(
    `select lower(email_address) as email, display_name as name from mail_mailboxes
     where workspace_id = $1 and lower(email_address) = any ($2) and display_name <> ''
     union all select lower(email), full_name from hub_contacts
     where workspace_id = $1 and lower(email) = any ($2) and deleted_at is null and full_name <> ''`,
    [workspaceId, [...to, ...cc, ...bcc].map((address) => address.toLowerCase())],
  )
  return new Map(found.map(({ email, name }) => [email, name]))
}
