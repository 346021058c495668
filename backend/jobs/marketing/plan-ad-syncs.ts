import { repeatedJob } from '~/backend/server/jobs/job'

/** Has the accounts of each workspace read once a day, those that failed again after an hour. */
export default repeatedJob(60, ({ asService }) =>
  asService((sql) =>
    sql.query(`
      select internal.run_later('sync-ads', jsonb_build_object('workspace_id', workspace_id), now(), workspace_id::text)
      from (select distinct a.workspace_id from hub_ad_platform_accounts a join oauth_connections c on c.id = a.connection_id
        where coalesce(a.token_expires_at > now(), true) and coalesce(a.last_synced_at < now() - interval '20 hours', true)) due`),
  ),
)
