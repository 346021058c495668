import { isSolved, type SupportTicket } from '~/shared/tickets/ticket'
import { backendClient } from '~/packages/db/backendClient'
import type { Changed } from '~/shared/records/recordKind'

/** After tickets were changed: customers hear that theirs is solved. Their mail never holds up the change itself. */
export function tellOfTickets(changed: Changed<SupportTicket>[]): void {
  const solved = changed.filter(({ before, after }) => isSolved(after) && !isSolved(before)).map(({ after }) => after)
  const [first] = solved
  if (!first) return
  const body = { workspace_id: first.workspace_id, ticket_ids: solved.map(({ id }) => id) }
  backendClient.functions.invoke('support-bulk-notify', { body }).catch(() => undefined)
}
