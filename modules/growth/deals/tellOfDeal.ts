import type { Deal } from '~/modules/growth/services/deal'
import { fireFlowTrigger } from '~/shared/flow/triggers/fireFlowTrigger'

type DealChange = {
  previous: Pick<Deal, 'is_won'> | undefined
  deal: Deal
  hasNewStage: boolean
  actorId: string
}

/**
 * Tells workflows of a changed deal, and the window of one that was just won, so that an invoice can be made from it.
 * Every change of a deal passes here, whichever screen it comes from.
 */
export function tellOfDeal({ previous, deal, hasNewStage, actorId }: DealChange): void {
  const { id, workspace_id: workspaceId, name, stage, value, currency, contact_id, company_id } = deal
  const facts = { workspaceId, actorId, entityType: 'deal', entityId: id, data: { name, stage, value: value ?? 0 } }
  void fireFlowTrigger({ ...facts, triggerType: 'sales.deal.updated' })
  if (hasNewStage) void fireFlowTrigger({ ...facts, triggerType: 'sales.deal.stage_changed' })
  if (deal.is_won && !previous?.is_won) {
    const detail = { workspaceId, actorId, deal: { id, name, value, currency, contact_id, company_id } }
    window.dispatchEvent(new CustomEvent('zorvex:deal-won', { detail }))
  }
}
