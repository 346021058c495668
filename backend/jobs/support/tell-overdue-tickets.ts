/*
 * Looks for tickets past their due time and notifies whoever should act, workspace by workspace.
 * Marking a ticket as told and writing its notifications is one statement, so neither happens
 * without the other.
 */
import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const late = `
  select distinct workspace_id as id from hub_support_tickets where due_at < now() and overdue_told_at is null`

/** Tells each assignee once that a ticket is past its time. One that nobody has taken is told to those who answer customers. */
const tell = `
  with late as (
    update hub_support_tickets set overdue_told_at = now()
    where workspace_id = $1 and due_at < now() and overdue_told_at is null
    returning id, workspace_id, assigned_to, subject, ticket_number, due_at
  )
  insert into notifications (user_id, workspace_id, type, title, message, related_entity_type, related_entity_id, link, dedupe_key)
  select reader, workspace_id, 'ticket_overdue', 'A ticket is past its time', subject, 'support_ticket', id,
    '/customers/support/' || id, format('ticket_overdue %s %s', id, due_at)
  from late cross join lateral (
    select assigned_to as reader where assigned_to is not null
    union all select helper from internal.helpers_of(workspace_id, internal.has_helper(workspace_id)) helper where assigned_to is null
  ) readers on conflict do nothing`

/**
 * The two halves of the readers exclude each other: an assigned ticket goes to its assignee alone,
 * an unassigned one to each helper. The key holds the due time, so a ticket with a new one is not
 * taken for a duplicate.
 */
export default repeatedJob(5, (call) => forEachCompany(call, late, (sql, id) => sql.query(tell, [id])))
