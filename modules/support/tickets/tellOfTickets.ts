import { isSolved, type SupportTicket } from '~/modules/support/services/ticket'
import { backendClient } from '~/packages/db/backendClient'
import type { Changed } from '~/shared/records/recordKind'

/** The mail to customers and the news for colleagues never hold up the change itself. */
function tell(workspace_id: string, ticket_ids: string[], about: object): void {
  const body = { workspace_id, ticket_ids, app_origin: location.origin, ...about }
  backendClient.functions.invoke('support-bulk-notify', { body }).catch(() => undefined)
}

/** After tickets were changed: customers hear that theirs is solved, colleagues that it is theirs now. */
export function tellOfTickets(changed: Changed<SupportTicket>[]): void {
  const [first] = changed
  if (!first) return
  const workspace = first.after.workspace_id
  const solved = changed.filter(({ before, after }) => isSolved(after) && !isSolved(before)).map(({ after }) => after)
  if (solved.length > 0) {
    const ids = solved.map(({ id }) => id)
    tell(workspace, ids, { new_status: solved[0]?.status, notify_only: true })
  }
  const given = changed.filter(({ before, after }) => after.assigned_to !== before.assigned_to)
  for (const assigned_to_user_id of new Set(given.map(({ after }) => after.assigned_to))) {
    if (!assigned_to_user_id) continue
    const ids = given.filter(({ after }) => after.assigned_to === assigned_to_user_id).map(({ after }) => after.id)
    tell(workspace, ids, { notify_type: 'assigned', assigned_to_user_id })
  }
}
