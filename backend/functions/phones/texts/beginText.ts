import type { Sql } from '~/backend/server/database/database'
import { runLater } from '~/backend/server/jobs/runLater'

/** Writes to somebody from a number of the workspace. What they answer stands in the same conversation. */
export async function beginText(sql: Sql, phoneNumberId: string, to: string, text: string): Promise<string> {
  const [begun] = await sql.query<{ id: string }>(
    `insert into hub_communication_logs (workspace_id, phone_number_id, type, direction, status, from_number, to_number, transcript, ai_handled,
       contact_id, company_id)
     select n.workspace_id, n.id, 'sms', 'outbound', 'queued', n.phone_number, $2, $3, true, c.contact_id, c.company_id
     from phone_numbers n left join lateral internal.caller_of(n.workspace_id, $2) c on true where n.id = $1 returning id`,
    [phoneNumberId, to, text],
  )
  const id = begun?.id ?? ''
  await runLater(sql, 'send-text', { id }, { key: id })
  return id
}
