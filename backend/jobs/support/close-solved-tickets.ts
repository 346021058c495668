import { repeatedJob } from '~/backend/server/jobs/job'

/** Solved tickets to which nobody has answered for as long as the workspace waits. */
const close = `
  update hub_support_tickets t set status = 'closed'
  where status = 'resolved' and internal.follows_rule(workspace_id, 'auto_close_resolved')
    and resolved_at < now() - make_interval(secs => 3600 * coalesce((
      select hours_in(config, 'delay_hours') from support_automation_rules
      where workspace_id = t.workspace_id and rule_key = 'auto_close_resolved'), 24)::float)`

export default repeatedJob(60, ({ finish }) => finish((sql) => sql.query(close)))
