import type { Deal } from '~/shared/customers/deal'
import { getOmnarSession } from '~/packages/db/sessionStore'
import type { Changed } from '~/shared/records/recordKind'

/** Tells the window of deals that were just won, so that an invoice can be made from them. */
export function announceWonDeals(changed: Changed<Deal>[]): void {
  for (const { before, after } of changed) {
    if (!after.is_won || before.is_won) continue
    const { id, workspace_id: workspaceId, name, value, currency, contact_id, company_id } = after
    const deal = { id, name, value, currency, contact_id, company_id }
    const detail = { workspaceId, actorId: getOmnarSession()?.user_id, deal }
    window.dispatchEvent(new CustomEvent('zorvex:deal-won', { detail }))
  }
}
