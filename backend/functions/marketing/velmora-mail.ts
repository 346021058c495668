import * as v from 'valibot'
import { actForPlatform } from '~/backend/functions/operators/mail/platformMail'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { Database } from '~/packages/db/database.types'
import { campaignColumns, type Campaign } from './letters/campaignLetter'
import { launch, launchCampaign } from './letters/launchCampaign'
import { sendTest } from './letters/sendTest'

const text = v.pipe(v.string(), v.maxLength(1000))
const id = v.pipe(v.string(), v.uuid())
const optional = v.optional(v.nullable(text))

const request = v.looseObject({
  action: text,
  /** On whose behalf: a workspace, or the platform itself. */
  operator: v.object({ model: text, zorvex_workspace_id: v.nullable(id), brand: optional }),
})

const fields = v.object({
  campaignId: v.optional(id),
  name: optional,
  subject: optional,
  html_content: v.optional(v.nullable(v.string())),
  from_name: optional,
  from_email: optional,
  reply_to: optional,
  audience: v.optional(v.picklist(['list', 'segment', 'people', 'everyone'])),
  list_id: v.optional(v.nullable(id)),
  segment_id: v.optional(v.nullable(id)),
  contact_ids: v.optional(v.array(id)),
})
const test = v.object({
  testContacts: v.pipe(v.array(v.object({ email: text })), v.minLength(1), v.maxLength(5)),
  campaignId: v.optional(id),
  subject: v.optional(text, ''),
  html: v.optional(v.string(), ''),
  fromEmail: optional,
  senderName: optional,
  replyTo: optional,
})
const one = v.object({ campaignId: id })

type Row = Database['public']['Tables']['hub_email_campaigns']['Row']
type Place = FunctionCall & { workspaceId: string }

/** The fields of an action, as it wants them. */
function read<T extends v.GenericSchema>(schema: T, sent: unknown): v.InferOutput<T> {
  const { success, output, issues } = v.safeParse(schema, sent)
  if (success) return output
  throw new FunctionProblem(400, `${v.getDotPath(issues[0]) ?? 'The body'}: ${issues[0].message}`)
}

async function campaignOf({ asCaller, workspaceId }: Place, campaignId: string): Promise<Row> {
  const found = 'select * from hub_email_campaigns where id = $1 and workspace_id = $2'
  const [campaign] = await asCaller((sql) => sql.query<Row>(found, [campaignId, workspaceId]))
  if (!campaign) throw new FunctionProblem(404, 'This campaign no longer exists')
  return campaign
}

/** Adds a draft, or brings one up to date. The row rules say who may. */
async function keep({ asCaller, workspaceId }: Place, sent: unknown) {
  const { campaignId, ...changes } = read(fields, sent)
  const row = JSON.stringify({
    ...changes,
    ...(!campaignId && { name: changes.name || changes.subject || 'Untitled' }),
  })
  const names = Object.keys(JSON.parse(row) as object).join(', ')
  const stored = campaignId
    ? `update hub_email_campaigns set (${names}, updated_at) = (select ${names}, now() from jsonb_populate_record(null::hub_email_campaigns, $2))
       where workspace_id = $1 and id = $3 returning *`
    : `insert into hub_email_campaigns (workspace_id, ${names})
       select $1, ${names} from jsonb_populate_record(null::hub_email_campaigns, $2) returning *`
  const values = campaignId ? [workspaceId, row, campaignId] : [workspaceId, row]
  const [campaign] = await asCaller((sql) => sql.query<Row>(stored, values))
  if (!campaign) throw new FunctionProblem(404, 'This campaign no longer exists')
  return { campaign }
}

async function sendTests(call: Place, sent: unknown) {
  const { testContacts, campaignId, subject, html, fromEmail, senderName, replyTo } = read(test, sent)
  const [stored] = await call.asCaller((sql) =>
    sql.query<Campaign>(
      `select ${campaignColumns} from workspaces w left join hub_email_campaigns c on c.workspace_id = w.id and c.id = $2 where w.id = $1`,
      [call.workspaceId, campaignId ?? null],
    ),
  )
  if (!stored || (campaignId && !stored.id)) throw new FunctionProblem(404, 'This campaign no longer exists')
  const typed = { subject, html_content: html, from_email: fromEmail ?? null, from_name: senderName ?? null }
  const campaign = {
    ...stored,
    ...(!campaignId && { ...typed, reply_to: replyTo ?? null, personalization_enabled: true }),
    workspace_id: call.workspaceId,
  }
  const results: { email: string; status: 'sent' | 'failed'; error?: string }[] = []
  for (const { email } of testContacts) {
    // oxlint-disable-next-line no-await-in-loop -- each counts against the limit
    const problem = await sendTest(call, campaign, email).catch((error: unknown) => error)
    if (problem && !(problem instanceof FunctionProblem)) throw problem
    results.push(
      problem instanceof FunctionProblem
        ? { email, status: 'failed', error: problem.message }
        : { email, status: 'sent' },
    )
  }
  return { results }
}

/** Only the first pass queues: it takes everybody at once. */
async function begin(call: Place, sent: Record<string, unknown>) {
  const { id: campaign_id } = await campaignOf(call, read(one, sent).campaignId)
  const started = await launchCampaign(call, read(launch, { ...sent, campaign_id, scheduled_at: sent.scheduledAt }))
  return { queued: started.is_begun ? started.queued : 0, remaining: 0, status: started.status }
}

async function pause(call: Place, sent: unknown) {
  const { id: campaignId } = await campaignOf(call, read(one, sent).campaignId)
  const asked = 'select pause_campaign($1) as status'
  const [answer] = await call.asCaller((sql) => sql.query<{ status: string }>(asked, [campaignId]))
  return { status: answer?.status }
}

const actions: Record<string, (call: Place, sent: Record<string, unknown>) => Promise<object>> = {
  'list-campaigns': async ({ asCaller, workspaceId }, { status }) => {
    const found = `select * from hub_email_campaigns where workspace_id = $1 and ($2::text is null or status = $2)
      order by created_at desc limit 200`
    const wanted = typeof status === 'string' ? status : null
    return { campaigns: await asCaller((sql) => sql.query<Row>(found, [workspaceId, wanted])) }
  },
  'get-campaign': async (call, sent) => ({ campaign: await campaignOf(call, read(one, sent).campaignId) }),
  'campaign-stats': async (call, sent) => {
    const campaign = await campaignOf(call, read(one, sent).campaignId)
    const { status, sent_count, open_count, click_count, bounce_count, unsubscribe_count, sent_at } = campaign
    return { stats: { status, sent_count, open_count, click_count, bounce_count, unsubscribe_count, sent_at } }
  },
  'create-campaign': (call, sent) => keep(call, { ...sent, campaignId: undefined }),
  'update-campaign': (call, sent) => keep(call, { ...sent, campaignId: read(one, sent).campaignId }),
  'send-test': sendTests,
  launch: begin,
  // Mails leave by themselves.
  'process-queue': async () => ({}),
  pause,
}

/**
 * The mail platform, for the platform itself and for workspaces that have an account with it. It works on the same campaigns and sends them by the same queue
 * as `queue-campaign-advanced`.
 */
export default edgeFunction(async (call) => {
  const { action, operator, ...sent } = await readBody(call.request, request)
  if (operator.model === 'platform') return actForPlatform(call, action, operator, sent)
  const act = Object.hasOwn(actions, action) ? actions[action] : undefined
  if (!act) throw new FunctionProblem(400, `The mail platform does not know "${action}"`)
  const workspaceId = operator.zorvex_workspace_id
  if (!workspaceId) throw new FunctionProblem(400, 'Name the workspace for which this is done')
  const known = `select velmora_tenant_id is not null as is_known from workspaces where id = $1 and id in (select my_workspaces('marketing', 'view'))`
  const [place] = await call.asCaller((sql) => sql.query<{ is_known: boolean }>(known, [workspaceId]))
  if (!place) throw new FunctionProblem(403, 'You may not see the campaigns of this workspace')
  if (!place.is_known) throw new FunctionProblem(409, 'This workspace has no account with the email platform')
  return act({ ...call, workspaceId }, sent)
})
