import { beforeAll, expect, it } from 'vitest'
import { openSampleCopy } from '~/backend/server/samples/openSampleCopy'
import type { Database } from '~/backend/server/database/database'
import { halden } from '~/backend/server/samples/sample'

let database: Database

beforeAll(async () => {
  database = await openSampleCopy()
  return () => database.close()
}, 60_000)

/** A mail that the server has taken, that it may take later, that nobody has tried, and one for tomorrow. */
type Mail = 'taken' | 'tried' | 'new' | 'tomorrow'

it.each<[Mail[], number | null]>([
  [['taken', 'new'], 1],
  [['taken', 'tried'], null],
  [['tried', 'tried'], 60],
  [['taken', 'tomorrow', 'tried'], 86_400],
  [['taken', 'taken'], null],
])('has a campaign whose mails are %j go on after %s seconds', async (mails, seconds) => {
  const campaign = crypto.randomUUID()
  await database.query(`insert into hub_email_campaigns (id, workspace_id, name) values ($1, $2, 'Spring')`, [
    campaign,
    halden,
  ])
  const written = `
    with known as (
      insert into hub_campaign_recipients (workspace_id, campaign_id, email, status, sent_at)
      select $1, $2, place || '@out.example', 'sent', now() from unnest($3::text[]) with ordinality given (mail, place) returning id, email
    ), mails as (
      insert into outbox.messages (recipient, message, recipient_id, handed_at)
      select email, '{"kind": "mail"}', id, case when ($3::text[])[split_part(email, '@', 1)::int] = 'taken' then now() end from known
      returning id, ($3::text[])[split_part(recipient, '@', 1)::int] as mail
    )
    insert into internal.jobs (name, whose, payload, tries, run_at)
    select 'hand-over-campaign-mail', $1, jsonb_build_object('id', id::text), (mail = 'tried')::int,
      now() + case mail when 'tomorrow' then interval '1 day' when 'tried' then interval '2 hours' else '0' end
    from mails where mail <> 'taken'`
  const asked = 'select round(extract(epoch from internal.leaving_until($1) - now()))::int as seconds'
  await database.query(written, [halden, campaign, mails])
  const [answer] = await database.query<{ seconds: number | null }>(asked, [campaign])
  // What left a while ago says nothing of the server now.
  await database.query(
    `update outbox.messages set sent_at = now() - interval '1 hour' where recipient like '%@out.example'`,
  )
  expect(answer?.seconds).toBe(seconds)
})
