/*
 * Lets operators write, test, launch, pause and follow mail campaigns that the platform sends in
 * its own name. A request first passes the check of the operator's role, then its action is looked
 * up by name. Depending on the settings it is then either passed on to the outside mail platform,
 * or handled here by a function that checks the body with a schema and works on platform_campaigns
 * through asService. Drafts can be changed until they are launched; from then on the status in the
 * row decides what is still possible.
 */
import * as v from 'valibot'
import { requireOperator } from '~/backend/functions/operators/rollout/requireOperator'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { mailable } from '~/backend/server/mail/mailable'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import type { Database } from '~/packages/db/database.types'
import { passOn, sendsElsewhere } from './mailPlatform'
import { platformColumns, platformLetter, type PlatformCampaign } from './platformLetter'
import { queuePeople } from './queuePeople'

type Row = Database['public']['Tables']['platform_campaigns']['Row']
type Sent = Record<string, unknown>

const id = v.pipe(v.string(), v.uuid())
const text = v.pipe(v.string(), v.maxLength(1000))
const optional = v.optional(v.nullable(text))
const address = v.pipe(v.string(), v.trim(), mailable())
const one = v.object({ campaignId: id })
/**
 * The keys double as column names, since keep writes them into its SQL. The schema drops keys it
 * doesn't list, so no other name from a request gets there. A key added here must be a column of
 * platform_campaigns.
 */
const fields = v.object({
  campaignId: v.optional(id),
  name: v.optional(text),
  subject: v.optional(text),
  html_content: v.optional(v.pipe(v.string(), v.maxLength(2_000_000))),
  from_name: optional,
  reply_to: optional,
  audience: v.optional(v.picklist(['everyone', 'admins'])),
  target_workspace_ids: v.optional(v.array(id)),
  target_locales: v.optional(v.array(text)),
})
const launch = v.object({
  campaignId: id,
  /** Above 0 it is a further pass of a launch that has begun. */
  offset: v.optional(v.number(), 0),
  scheduledAt: v.optional(v.nullable(v.pipe(v.string(), v.isoTimestamp()))),
})
const test = v.object({
  campaignId: id,
  testContacts: v.pipe(v.array(v.object({ email: text })), v.minLength(1), v.maxLength(10)),
})

/**
 * 40 tests an hour for each operator, counted by address and not by request: one request with 10
 * addresses takes 10 of them.
 */
const tests = sharedLimiter('platform mail test', 40, 3600_000)

/**
 * Checks a part of the request against a schema and refuses it with 400. Only the first problem is
 * told, with the path to its field, or with "The body" where it belongs to no field.
 */
function read<T extends v.GenericSchema>(schema: T, sent: unknown): v.InferOutput<T> {
  const { success, output, issues } = v.safeParse(schema, sent)
  if (success) return output
  throw new FunctionProblem(400, `${v.getDotPath(issues[0]) ?? 'The body'}: ${issues[0].message}`)
}

async function campaignOf({ asService }: FunctionCall, sent: Sent): Promise<Row> {
  const { campaignId } = read(one, sent)
  const [campaign] = await asService((sql) =>
    sql.query<Row>('select * from platform_campaigns where id = $1', [campaignId]),
  )
  if (!campaign) throw new FunctionProblem(404, 'This campaign no longer exists')
  return campaign
}

/** Adds a draft, or changes one. What has started stays as people got it. */
async function keep({ asService, userId }: FunctionCall, sent: Sent) {
  const { campaignId, ...changes } = read(fields, sent)
  // A new campaign needs a name, so an empty one falls back to the subject and then to "Untitled".
  // A change takes just the fields that were sent, and the others keep their values.
  const row = campaignId
    ? changes
    : { ...changes, name: changes.name || changes.subject || 'Untitled', created_by: userId }
  const names = Object.keys(row).join(', ')
  // Only a change can end up here, with nothing but a campaignId. A new campaign has at least its
  // name and its author.
  if (!names) throw new FunctionProblem(400, 'Nothing was changed')
  // jsonb_populate_record turns the JSON values into the types of the columns, lists included.
  // That the campaign is still a draft is checked within the update itself, so a launch in between
  // can't be overwritten.
  const stored = campaignId
    ? `update platform_campaigns set (${names}, updated_at) = (select ${names}, now() from jsonb_populate_record(null::platform_campaigns, $1))
       where id = $2 and status = 'draft' returning *`
    : `insert into platform_campaigns (${names}) select ${names} from jsonb_populate_record(null::platform_campaigns, $1) returning *`
  const values = campaignId ? [JSON.stringify(row), campaignId] : [JSON.stringify(row)]
  const [campaign] = await asService((sql) => sql.query<Row>(stored, values))
  if (!campaign) throw new FunctionProblem(409, 'This campaign has started. Nobody can change it any more')
  return { campaign }
}

/**
 * Sends a test to each address in turn. A bad address becomes a failed result, but a used up
 * limit, a missing campaign or an empty message ends the whole request, without results for the
 * addresses before it.
 */
async function sendTests({ asService, backend, userId }: FunctionCall, sent: Sent) {
  const { campaignId, testContacts } = read(test, sent)
  const results: { email: string; status: 'sent' | 'failed'; error?: string }[] = []
  for (const { email } of testContacts) {
    // Checked here and not in the schema, where one bad address would refuse all of them. It comes
    // before the limiter, so a typo costs no test.
    if (!v.safeParse(address, email).success) {
      results.push({ email, status: 'failed', error: 'This is not a valid address' })
      continue
    }
    // oxlint-disable-next-line no-await-in-loop -- each counts against the limit
    if (!(await tests.take(backend.database, userId ?? ''))) {
      throw new FunctionProblem(429, 'You have sent many tests. Try again in an hour')
    }
    // oxlint-disable-next-line no-await-in-loop
    await asService(async (sql) => {
      const found = `select ${platformColumns} from platform_campaigns c where c.id = $1`
      const [campaign] = await sql.query<PlatformCampaign>(found, [campaignId])
      if (!campaign) throw new FunctionProblem(404, 'This campaign no longer exists')
      if (!campaign.subject || !campaign.html_content) {
        throw new FunctionProblem(422, 'Write a subject and a message first')
      }
      // Without an id the letter carries the word "test" in place of a reader's own token for
      // preferences.
      const letter = await platformLetter(sql, backend, campaign, { email, full_name: null })
      await sendMessage(sql, { ...letter, subject: `[Test] ${letter.subject}` })
    })
    results.push({ email, status: 'sent' })
  }
  return { results }
}

/**
 * Queues one pass of people and answers how far it is. The offset isn't a position here: 1 and 500
 * both just mean that the launch has begun before, so a pause in the meantime is respected.
 */
async function begin({ asService, userId }: FunctionCall, sent: Sent) {
  const { campaignId, offset, scheduledAt } = read(launch, sent)
  const pass = await asService((sql) => queuePeople(sql, campaignId, { userId, scheduledAt, isNextPass: offset > 0 }))
  if (!pass) throw new FunctionProblem(404, 'This campaign no longer exists')
  return pass
}

async function pause({ asService }: FunctionCall, sent: Sent) {
  const { campaignId } = read(one, sent)
  // The status is checked in the same statement that changes it, so a campaign that has just been
  // sent isn't turned back into a paused one.
  const stopped = `update platform_campaigns set status = 'paused' where id = $1 and status in ('queued', 'scheduled', 'sending') returning status`
  const [campaign] = await asService((sql) => sql.query<{ status: string }>(stopped, [campaignId]))
  return { status: campaign?.status ?? 'sent' }
}

/**
 * Both ways of storing share keep, which inserts without a campaignId and updates with one.
 * Creating therefore clears an id that was sent along, and updating insists on one, as it would
 * otherwise add a new campaign.
 */
const actions: Record<string, (call: FunctionCall, sent: Sent) => Promise<object>> = {
  'list-campaigns': async ({ asService }) => ({
    campaigns: await asService((sql) =>
      sql.query<Row>('select * from platform_campaigns order by created_at desc limit 200'),
    ),
  }),
  'get-campaign': async (call, sent) => ({ campaign: await campaignOf(call, sent) }),
  'campaign-stats': async (call, sent) => {
    const { status, sent_count, open_count, click_count, bounce_count, unsubscribe_count, sent_at } = await campaignOf(
      call,
      sent,
    )
    return { stats: { status, sent_count, open_count, click_count, bounce_count, unsubscribe_count, sent_at } }
  },
  'create-campaign': (call, sent) => keep(call, { ...sent, campaignId: undefined }),
  'update-campaign': (call, sent) => keep(call, { ...sent, campaignId: read(one, sent).campaignId }),
  'send-test': sendTests,
  launch: begin,
  // Mails leave by themselves once all are queued.
  'process-queue': async () => ({}),
  pause,
}

/** Mail to many on behalf of the platform itself, for operators whose role includes it. */
export async function actForPlatform(
  call: FunctionCall,
  action: string,
  operator: object,
  sent: Sent,
): Promise<object> {
  // Comes before the action is looked at, so whoever lacks the role gets the same refusal for
  // every action.
  await requireOperator(call, 'platform_mail.send')
  // A plain lookup would also find what each object inherits, such as "constructor", and call it
  // as an action.
  const act = Object.hasOwn(actions, action) ? actions[action] : undefined
  if (!act) throw new FunctionProblem(400, `The mail platform does not know "${action}"`)
  return (await sendsElsewhere(call)) ? passOn(call, { action, operator, ...sent }) : act(call, sent)
}
