import { changeCampaigns } from '~/backend/functions/marketing/ads/changeCampaign'
import { callFor } from '~/backend/server/functions/callFor'
import { repeatedJob } from '~/backend/server/jobs/job'

const running = `
  select array_agg(c.id) as ids from hub_ad_safety_settings s join hub_ad_campaigns c using (workspace_id)
    join hub_ad_platform_accounts a on a.id = c.account_id
    join oauth_connections o on o.id = a.connection_id
  where s.stopped_at < now() - interval '2 minutes' and c.external_campaign_id is not null
    and (c.status = 'active' or c.is_uncertain or c.pending_status = 'active')
    -- A sign-in that is over opens nothing, and what was just refused is asked again later.
    and coalesce(a.token_expires_at > now(), true) and not exists (
      select from hub_ad_audit_logs l where l.object_id = c.id and l.actor_user_id is null and l.created_at > now() - interval '1 hour')
  group by s.workspace_id`

/** Pauses what could not be reached when all ads were stopped, until nothing runs any more. */
export default repeatedJob(5, async (job) => {
  for (const { ids } of await job.asService((sql) => sql.query<{ ids: string[] }>(running))) {
    // oxlint-disable-next-line no-await-in-loop -- one workspace after the other
    await changeCampaigns(callFor(null, job), ids, { status: 'paused' })
  }
})
