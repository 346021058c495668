import * as v from 'valibot'
import { finishLaunch, launchElsewhere } from '~/backend/functions/operators/mail/mailPlatform'
import {
  platformLetter,
  platformColumns,
  type PlatformCampaign,
} from '~/backend/functions/operators/mail/platformLetter'
import { queuePeople } from '~/backend/functions/operators/mail/queuePeople'
import { job, type JobCall } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'
import { sendMessage } from '~/backend/server/outbox/sendMessage'

const begin = `
  update platform_campaigns c set status = 'sending'
  where c.id = $1 and is_queued and (status in ('queued', 'sending') or status = 'scheduled' and scheduled_at <= now() + interval '1 second')
  returning ${platformColumns}`

const count = `
  update platform_campaigns c set sent_count = sent_count + $2, status = case when left_over then status else 'sent' end,
    sent_at = case when not left_over then now() end
  from (select exists (select from platform_campaign_recipients where campaign_id = $1 and status = 'waiting') as left_over) w
  where id = $1 returning left_over`

type Taken = { id: string; email: string; full_name: string | null; is_left_out: boolean }

/** Few enough that a pause is felt within seconds. */
const perSecond = 50
const most = perSecond * 3

/**
 * Sends the next mails of the platform to many, and comes back for the others. A batch stands as a whole with the marks of its
 * recipients, or not at all, so nobody gets a mail twice. Where the page that queued its people was closed, it first goes on with that,
 * also where the mail platform sends.
 */
export default job(
  v.object({ campaign_id: v.string(), elsewhere: v.optional(launchElsewhere) }),
  ({ campaign_id, elsewhere }, call) => (elsewhere ? finishLaunch(call, elsewhere) : sendNext(campaign_id, call)),
)

const sendNext = (campaign_id: string, { finish, backend }: JobCall) =>
  finish(async (sql) => {
    const [campaign] = await sql.query<PlatformCampaign>(begin, [campaign_id])
    if (!campaign) {
      const pass = await queuePeople(sql, campaign_id, { isNextPass: true })
      if (pass && pass.remaining > 0)
        await runLater(sql, 'send-platform-campaign', { campaign_id }, { key: campaign_id })
      return
    }
    const taken = await sql.query<Taken>('select * from internal.take_platform_recipients($1, $2)', [campaign_id, most])
    const sent = taken.filter(({ is_left_out }) => !is_left_out)
    for (const one of sent) {
      // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
      await sendMessage(sql, await platformLetter(sql, backend, campaign, one), undefined, one.id)
    }
    const [left] = await sql.query<{ left_over: boolean }>(count, [campaign_id, sent.length])
    if (!left?.left_over) return
    const at = new Date(Date.now() + (1000 * taken.length) / perSecond)
    await runLater(sql, 'send-platform-campaign', { campaign_id }, { at, key: campaign_id })
  })
