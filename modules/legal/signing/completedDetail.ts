import type { JsonObject } from '~/packages/db/jsonObject'

/** An envelope that all have signed, with its agreement, which stands for a deal or a proposal. */
export type CompletedEnvelope = { id: string; metadata: JsonObject; agreement?: JsonObject }

const word = (value: unknown) => (typeof value === 'string' && value ? value : null)

/** What other modules hear of it: enough to bill it, or nothing where it is about no money. */
export function completedDetail(workspaceId: string, { id, metadata, agreement }: CompletedEnvelope) {
  const facts = { ...metadata, ...agreement }
  const { total, invoice_items: items } = facts
  const envelope = {
    id,
    linkedEntityId: word(facts.linked_entity_id) ?? word(facts.proposal_id) ?? word(facts.deal_id),
    contactId: word(facts.contact_id),
    companyId: word(facts.company_id),
    dealId: word(facts.deal_id),
    currency: word(facts.currency),
    total: typeof total === 'number' ? total : null,
    items: Array.isArray(items) ? items : null,
  }
  return agreement || envelope.total || envelope.items?.length ? { workspaceId, envelope } : undefined
}
