import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const expired = `status = 'pending' and expires_at < now() and expiry_told_at is null`

/** Tells whoever asked, once, that nobody answered in time. Those who were asked need not look at it any more, and tasks wait no longer. */
const tell = `
  with late as (
    update workflow_approvals a set expiry_told_at = now()
    where workspace_id = $1 and ${expired}
    returning id, workspace_id, requested_by, approval_subject(a) as subject, entity_type, entity_id
  ), freed as (
    update hub_tasks set requested_status_id = null
    where id::text in (select entity_id from late where entity_type = 'task') and requested_status_id is not null
  ), done as (
    update notifications set is_read = true, read_at = now()
    where type = 'approval_requested' and not is_read and related_entity_id in (select id::text from late)
  )
  insert into notifications (user_id, workspace_id, type, priority, title, message, link, related_entity_type, related_entity_id, dedupe_key)
  select m.user_id, m.workspace_id, 'approval_expired', 'high', format('Nobody answered in time: %s', subject),
    'You can ask again', '/essentials/flow/approvals/' || late.id, 'approval', late.id, format('approval %s expired', late.id)
  from late join memberships m on m.workspace_id = late.workspace_id and m.user_id::text = late.requested_by and is_live(m)
  on conflict do nothing`

export default repeatedJob(5, (call) =>
  forEachCompany(call, `select distinct workspace_id as id from workflow_approvals where ${expired}`, (sql, id) =>
    sql.query(tell, [id]),
  ),
)
