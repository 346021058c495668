import type { Sql } from '~/backend/server/database/database'
import { runLater } from '~/backend/server/jobs/runLater'
import { normalizeDialNumber } from '~/packages/core/phones/dialNumber'

type Received = { from: string; to: string; text: string; sid?: string }

const keep = `
  insert into hub_communication_logs (workspace_id, phone_number_id, type, direction, status, from_number, to_number, transcript, twilio_sid,
    contact_id, company_id)
  select n.workspace_id, n.id, 'sms', 'inbound', 'received', $1, n.phone_number, $3, $4, c.contact_id, c.company_id
  from (select * from phone_numbers where phone_number = $2 and verification_status is distinct from 'pending' order by created_at limit 1) n
  left join lateral internal.caller_of(n.workspace_id, $1) c on true
  on conflict do nothing returning thread_id`

/** People often write in several texts what belongs together: it is answered as one. */
const waitsFor = 3000

/** Somebody outside writes to a number of a workspace. False where nobody has it, or where the text is known. */
export async function receiveText(sql: Sql, { from, to, text, sid }: Received): Promise<boolean> {
  const words = text.trim().slice(0, 1600)
  const [kept] = await sql.query<{ thread_id: string }>(keep, [from, normalizeDialNumber(to), words, sid ?? null])
  if (!kept) return false
  const { thread_id } = kept
  await runLater(sql, 'answer-text', { thread_id }, { at: new Date(Date.now() + waitsFor), key: thread_id })
  return true
}
