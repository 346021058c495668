import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { campaignColumns, campaignLetter, type Campaign } from './letters/campaignLetter'

const body = v.object({
  id: v.pipe(v.string(), v.uuid()),
  /** Whose name stands in it. */
  name: v.optional(v.nullable(v.pipe(v.string(), v.maxLength(300)))),
})
const tests = sharedLimiter('campaign test', 20, 3600_000)

/** Sends a draft to whoever asks for it, as one of its readers will get it. */
export default edgeFunction(async (call) => {
  const { id, name } = await readBody(call.request, body)
  const [may] = await call.asCaller((sql) =>
    sql.query(
      `select from hub_email_campaigns where id = $1 and workspace_id in (select my_workspaces('marketing', 'contribute'))`,
      [id],
    ),
  )
  if (!may || !call.userId) throw new FunctionProblem(403, 'You may not send this campaign')
  if (!(await tests.take(call.backend.database, call.userId))) {
    throw new FunctionProblem(429, 'That were many tests. Try again in an hour')
  }
  return call.asService(async (sql) => {
    const [campaign] = await sql.query<Campaign>(
      `select ${campaignColumns} from hub_email_campaigns c join workspaces w on w.id = c.workspace_id where c.id = $1`,
      [id],
    )
    if (!campaign?.subject || !campaign.html_content)
      throw new FunctionProblem(422, 'Write a subject and a message first')
    const [reader] = await sql.query<{ id: string; email: string }>(
      `with me as (select lower(email) as email from auth.users where id = $2),
       added as (insert into hub_marketing_consents (workspace_id, email) select $1, email from me on conflict do nothing returning id, email)
       select id, email from added union all
       select k.id, k.email from hub_marketing_consents k join me on me.email = k.email where k.workspace_id = $1 limit 1`,
      [campaign.workspace_id, call.userId],
    )
    if (!reader) throw new FunctionProblem(422, 'There is no address to write to')
    const own = { email: reader.email, full_name: name || null, consent_id: reader.id }
    const letter = await campaignLetter(sql, call.backend, campaign, own)
    await sendMessage(sql, { ...letter, subject: `[Test] ${letter.subject}` })
    return { to: reader.email }
  })
})
