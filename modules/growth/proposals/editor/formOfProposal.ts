import { itemsOf, lastDay, type ProposalForm } from '~/modules/growth/proposals/proposals'
import type { WholeProposal } from '~/modules/growth/proposals/proposalsData'
import { knownPrices } from '~/modules/finance/services/lines/documentLine'
import { companyOption } from '~/shared/customers/pickedCompany'

/** A stored proposal as it is edited. */
export const formOfProposal = (proposal: WholeProposal): ProposalForm => ({
  title: proposal.title,
  company: companyOption(proposal.company),
  contact: proposal.contact && { value: proposal.contact.id, label: proposal.contact.full_name || '—', face: {} },
  dealId: proposal.deal_id,
  entityId: proposal.entity_id,
  templateId: proposal.template_id,
  type: proposal.document_type === 'quote' ? 'quote' : 'proposal',
  html: proposal.html_content,
  currency: proposal.currency ?? 'USD',
  taxRate: proposal.tax_rate,
  discount:
    proposal.discount_rate === null && proposal.discount_amount
      ? { type: 'amount', value: proposal.discount_amount }
      : { type: 'percent', value: proposal.discount_rate || null },
  validUntil: lastDay(proposal.valid_until),
  terms: proposal.terms ?? '',
  notes: proposal.notes ?? '',
  items: knownPrices(itemsOf(proposal.items), proposal.currency ?? 'USD'),
})
