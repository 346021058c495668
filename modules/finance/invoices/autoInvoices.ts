import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { DraftInvoiceRequest } from './sourceInvoices'

type Text = string | null | undefined

export type WonDeal = {
  workspaceId?: string
  deal?: { id?: string; name?: Text; value?: number | null; currency?: Text; contact_id?: Text; company_id?: Text }
}
export type CompletedEnvelope = {
  workspaceId?: string
  envelope?: {
    id?: string
    linkedEntityId?: Text
    contactId?: Text
    companyId?: Text
    dealId?: Text
    currency?: Text
    total?: number | null
    items?: Json[] | null
  }
}
export type AgreementRow = { status?: Text; tenant_id?: Text; metadata?: Json }

const oneLine = (description: string, amount: number) => [{ description, quantity: 1, unit_price: amount, amount }]

/** What is billed for a won deal: its value, to which the usual tax is added. */
export function requestOfDeal({ workspaceId, deal }: WonDeal): DraftInvoiceRequest | undefined {
  if (!workspaceId || !deal?.id) return undefined
  return {
    workspaceId,
    sourceId: deal.id,
    trigger: 'deal_won',
    contactId: deal.contact_id,
    companyId: deal.company_id,
    dealId: deal.id,
    currency: deal.currency,
    items: oneLine(deal.name || 'Deal', deal.value ?? 0),
  }
}

/** What is billed for a signed envelope: the lines that were signed, or their sum. */
export function requestOfEnvelope({ workspaceId, envelope }: CompletedEnvelope): DraftInvoiceRequest | undefined {
  if (!workspaceId || !envelope?.id) return undefined
  const { id, linkedEntityId, contactId, companyId, dealId, currency, total, items } = envelope
  return {
    workspaceId,
    sourceId: linkedEntityId || id,
    trigger: 'envelope_completed',
    contactId,
    companyId,
    dealId,
    currency,
    total: total ?? 0,
    items: items?.length ? items : oneLine('Signed agreement', total ?? 0),
  }
}

/** The same for the row of a signed agreement, which everybody online hears of. */
export function requestOfAgreement({ status, tenant_id, metadata }: AgreementRow): DraftInvoiceRequest | undefined {
  const facts = jsonObject(metadata)
  const word = (name: string) => (typeof facts[name] === 'string' && facts[name] ? facts[name] : null)
  const source = word('linked_entity_id') ?? word('proposal_id') ?? word('deal_id')
  if (status !== 'completed' || !tenant_id || !source) return undefined
  const { total, invoice_items: items } = facts
  return requestOfEnvelope({
    workspaceId: tenant_id,
    envelope: {
      id: source,
      contactId: word('contact_id'),
      companyId: word('company_id'),
      dealId: word('deal_id'),
      currency: word('currency'),
      total: typeof total === 'number' ? total : null,
      items: Array.isArray(items) ? items : null,
    },
  })
}
