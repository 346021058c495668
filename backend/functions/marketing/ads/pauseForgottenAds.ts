import { callFor } from '~/backend/server/functions/callFor'
import type { JobCall } from '~/backend/server/jobs/job'
import { changeCampaigns } from './changeCampaign'

/**
 * What runs though all ads were stopped, and what was made here and runs on though its workspace is deleted or suspended: nobody can
 * stop it here then. What people made at the network itself, they go on looking after there.
 */
const running = `
  select array_agg(c.id) as ids from hub_ad_campaigns c join workspaces w on w.id = c.workspace_id
    join hub_ad_platform_accounts a on a.id = c.account_id
    join oauth_connections o on o.id = a.connection_id
    left join hub_ad_safety_settings s on s.workspace_id = c.workspace_id
  where (s.stopped_at < now() - interval '2 minutes' or c.created_by is not null and (w.deleted_at is not null or w.is_suspended))
    and coalesce(c.workspace_id = $1, true) and c.external_campaign_id is not null
    and (c.status = 'active' or c.is_uncertain or c.pending_status = 'active')
    -- A sign-in that is over opens nothing, and what was just refused is asked again later, if there is a later.
    and coalesce(a.token_expires_at > now(), true) and ($1::uuid is not null or not exists (
      select from hub_ad_audit_logs l where l.object_id = c.id and l.actor_user_id is null and l.created_at > now() - interval '1 hour'))
  group by c.workspace_id`

/** Pauses such ads: of all workspaces, or of one that goes for good. */
export async function pauseForgottenAds(job: JobCall, workspaceId: string | null = null): Promise<void> {
  for (const { ids } of await job.asService((sql) => sql.query<{ ids: string[] }>(running, [workspaceId]))) {
    // oxlint-disable-next-line no-await-in-loop -- one workspace after the other
    await changeCampaigns(callFor(null, job), ids, { status: 'paused' }).catch((error: unknown) =>
      // A network that answers nonsense holds up neither the others nor the end of a workspace.
      console.error('[ads] Not paused:', error),
    )
  }
}
