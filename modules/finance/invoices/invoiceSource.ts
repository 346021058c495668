import type { Translate } from '~/packages/core/translations'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { offerAddress, type OrderedOffer } from '~/shared/stock/erpStates'
import type { Tone } from '~/shared/ui/tones'

export type SourceBadge = { label: string; tone: Tone; quoteNumber?: string }

/** Where an invoice came from. */
export function invoiceSourceBadge({ metadata }: { metadata: Json }, t: Translate): SourceBadge {
  const {
    auto_source_trigger: trigger,
    source_quote_number: num,
    source_order_number: order,
    created_by_automation,
  } = jsonObject(metadata)
  if (trigger === 'deal_won') return { label: t('finance:sales.sourceDealWon', 'CRM deal won'), tone: 'green' }
  if (trigger === 'envelope_completed') {
    return { label: t('finance:sales.sourceSignedContract', 'Signed contract'), tone: 'purple' }
  }
  if (trigger === 'sales_order') {
    return { label: t('finance:sales.sourceOrder', 'From {{num}}', { num: jsonText(order) }), tone: 'blue' }
  }
  if (trigger === 'quote_accepted' && typeof num === 'string' && num) {
    return { label: t('finance:sales.sourceQuoteRef', 'From {{num}}', { num }), tone: 'blue', quoteNumber: num }
  }
  if (trigger === 'quote_accepted')
    return { label: t('finance:sales.sourceQuoteAccepted', 'Accepted quote'), tone: 'blue' }
  if (created_by_automation === true) return { label: t('finance:sales.sourceAutomation', 'Automation'), tone: 'teal' }
  return { label: t('finance:sales.sourceManual', 'Manual'), tone: 'neutral' }
}

/** The offer from which an invoice came, also by way of an order. */
export function offerOfInvoice({ metadata, order }: { metadata: Json; order: OrderedOffer | null }) {
  const { source_proposal_id, source_quote_id } = jsonObject(metadata)
  const [proposal, quote] = [jsonText(source_proposal_id), jsonText(source_quote_id)]
  if (order?.offer_id) return offerAddress(order)
  return offerAddress({ offer_id: proposal || quote || null, offer_kind: proposal ? 'proposal' : 'quote' })
}

/** The id of the offer that an invoice bills. */
export function billedOffer({ metadata }: { metadata: Json }): string | undefined {
  const { source_proposal_id, source_quote_id } = jsonObject(metadata)
  return jsonText(source_quote_id) || jsonText(source_proposal_id) || undefined
}
