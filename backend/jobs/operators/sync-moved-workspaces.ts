import { repeatedJob } from '~/backend/server/jobs/job'

/** Has the workspaces brought into step whose time has come. One that still runs gets no second run beside it. */
const due = `
  with due as (
    update migration_sync_schedules set next_run_at = now() + interval_hours * interval '1 hour'
    where enabled and next_run_at <= now() returning workspace_id)
  select internal.run_later('sync-moved-workspace', jsonb_build_object('workspace_id', workspace_id), now(), workspace_id::text) from due`

export default repeatedJob(5, ({ finish }) => finish((sql) => sql.query(due)))
