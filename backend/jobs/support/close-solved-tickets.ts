/*
 * Closes resolved tickets once their waiting time is over, workspace by workspace, for those that
 * follow the rule auto_close_resolved and have a resolved ticket at all.
 */
import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const closing = `
  select id from workspaces w where internal.follows_rule(id, 'auto_close_resolved')
    and exists (select from hub_support_tickets where workspace_id = w.id and status = 'resolved')`

/** Solved tickets to which nobody has answered for as long as the workspace waits. */
const close = `
  update hub_support_tickets t set status = 'closed'
  where workspace_id = $1 and status = 'resolved'
    and resolved_at < now() - make_interval(secs => 3600 * coalesce((
      select hours_in(config, 'delay_hours') from support_automation_rules
      where workspace_id = t.workspace_id and rule_key = 'auto_close_resolved'), 24)::float)`

/**
 * Where the rule gives no delay, 24 hours count: 3600 * 24 = 86400 seconds after resolved_at.
 */
export default repeatedJob(60, (call) => forEachCompany(call, closing, (sql, id) => sql.query(close, [id])))
