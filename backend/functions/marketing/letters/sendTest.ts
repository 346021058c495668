import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { campaignLetter, type Campaign } from './campaignLetter'
import { readSender } from './readSender'

const tests = sharedLimiter('campaign test', 20, 3600_000)

const mayWrite = `
  select $2::text is null or mail_key($2) in (select email from campaign_senders($1)) as is_own
  from my_workspaces('marketing', 'contribute') id where id = $1`

/** Everybody who gets mail can answer to it, also to a test. Others than colleagues get none. */
const answering = `
  with reader as (
    select mail_key(u.email) as email from auth.users u join memberships m on m.user_id = u.id
    where m.workspace_id = $1 and is_live(m) and mail_key(u.email) = mail_key($2)
  ), added as (insert into hub_marketing_consents (workspace_id, email) select $1, email from reader on conflict do nothing returning id, email)
  select id, email from added union all
  select k.id, k.email from hub_marketing_consents k join reader r on r.email = k.email where k.workspace_id = $1 limit 1`

/** Sends a mail to a colleague, or to oneself, as one of its readers will get it. */
export async function sendTest(
  call: FunctionCall,
  campaign: Campaign,
  to: string,
  name?: string | null,
): Promise<void> {
  const { workspace_id, from_email } = campaign
  const [writer] = await call.asCaller((sql) => sql.query<{ is_own: boolean }>(mayWrite, [workspace_id, from_email]))
  if (!writer || !call.userId) throw new FunctionProblem(403, 'You may not send this campaign')
  if (!writer.is_own) throw new FunctionProblem(403, 'You cannot send from this address')
  if (!campaign.subject || !campaign.html_content) throw new FunctionProblem(422, 'Write a subject and a message first')
  if (!(await tests.take(call.backend.database, call.userId))) {
    throw new FunctionProblem(429, 'You have sent many tests. Try again in an hour')
  }
  await call.asService(async (sql) => {
    const [reader] = await sql.query<{ id: string; email: string }>(answering, [workspace_id, to])
    if (!reader) throw new FunctionProblem(422, 'Tests go to colleagues only')
    const person = { email: reader.email, full_name: name || null, consent_id: reader.id }
    const sender = await readSender(sql, call.backend.address, campaign, call.userId)
    const letter = await campaignLetter(sql, call.backend, { ...campaign, sender, started_by: call.userId }, person)
    await sendMessage(sql, { ...letter, subject: `[Test] ${letter.subject}` })
  })
}
