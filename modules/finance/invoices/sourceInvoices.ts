import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'

export type SourceTrigger = 'quote_accepted' | 'deal_won' | 'envelope_completed'

export type DraftInvoiceRequest = {
  workspaceId: string
  /** The record for which the invoice is made. */
  sourceId: string
  trigger: SourceTrigger
  sourceNumber?: string | null
  contactId?: string | null
  companyId?: string | null
  dealId?: string | null
  entityId?: string | null
  currency?: string | null
  title?: string | null
  items?: Json
  taxRate?: number | null
  discountRate?: number | null
  discountAmount?: number | null
  /** What was agreed on. Without it the usual tax is added to the lines. */
  total?: number | null
  terms?: string | null
  notes?: string | null
  /** Makes another one when the first is gone: somebody has asked for it. */
  again?: boolean
}

export type DraftInvoiceResult = {
  ok: boolean
  alreadyExisted: boolean
  invoiceId?: string
  invoiceNumber?: string
  status?: string
}

/** Drafts the invoice of a won deal, a signed contract or an accepted quote: one for each, however often that is asked. */
export async function createSourceDraftInvoice(request: DraftInvoiceRequest): Promise<DraftInvoiceResult> {
  const { workspaceId: p_workspace_id, sourceId: p_source_id, trigger: p_trigger, ...p_request } = request
  const wish = { p_workspace_id, p_source_id, p_trigger, p_request }
  const { data } = await backendClient.rpc('create_source_draft_invoice', wish).throwOnError()
  return data as DraftInvoiceResult
}

/** The invoice that was made of an offer or a deal, by itself or by somebody; null where there is none, or it is gone. */
export async function readSourceInvoice(workspaceId: string, sourceId: string) {
  const { data } = await backendClient
    .from('invoice_sources')
    .select('invoice:invoices(id, invoice_number, status, created_by, cause:metadata->>auto_source_trigger)')
    .eq('workspace_id', workspaceId)
    .eq('source_id', sourceId)
    .maybeSingle()
    .throwOnError()
  return data?.invoice ?? null
}
