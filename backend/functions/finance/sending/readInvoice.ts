import type { Sql } from '~/backend/server/database/database'
import type { Json } from '~/packages/db/database.types'

type Text = string | null

/** An invoice with all that its customer may read: what stands on the paper, and how we look there. */
export type ShownInvoice = {
  status: string
  amount_due: number | null
  /** Since the customer got it first. */
  corrected_at: Text
  /** By card, at the service that the workspace has connected. */
  can_pay: boolean
  workspace: { name: string; logo_url: Text; brand_logo_url: Text; color: Text }
  paper: {
    number: Text
    title: Text
    issue_date: Text
    until: Text
    currency: Text
    items: Json
    terms: Text
    notes: Text
    company: { name: string; email: Text; headquarters: Text; address: Json; tax_id: Text } | null
    contact: { full_name: Text; email: Text; address: Json } | null
  } & Record<
    'subtotal' | 'discount' | 'discount_rate' | 'tax_amount' | 'tax_rate' | 'total' | 'paid' | 'credit' | 'due',
    number | null
  >
  seller:
    | (Record<
        'entity_name' | 'legal_name' | 'registration_number' | 'tax_id' | 'email' | 'phone' | 'website' | 'logo_url',
        Text
      > & { is_primary: boolean | null; address: Json; metadata: Json })
    | null
  details: Json
  /** Where it can be paid. */
  bank: Json
}

const read = `
  select jsonb_build_object('can_pay', i.status not in ('paid', 'voided', 'cancelled') and i.amount_due > 0 and exists (
      select from workspace_integrations s where s.workspace_id = i.workspace_id and s.integration_type = 'stripe' and s.is_active),
    'status', i.status, 'amount_due', i.amount_due, 'corrected_at', i.corrected_at, 'workspace', internal.workspace_signs(w),
    'paper', jsonb_build_object('number', i.invoice_number, 'title', i.title, 'issue_date', i.issue_date, 'until', i.due_date,
      'currency', i.currency, 'items', coalesce(i.items, '[]'), 'subtotal', i.subtotal, 'discount', i.discount_amount,
      'discount_rate', i.discount_rate, 'tax_amount', i.tax_amount, 'tax_rate', i.tax_rate, 'total', i.total, 'paid', i.amount_paid,
      'credit', i.credit_amount, 'due', i.amount_due, 'terms', i.terms, 'notes', i.notes,
      'company', (select jsonb_build_object('name', o.name, 'email', o.email, 'headquarters', o.headquarters, 'address', o.address,
        'payment_terms', o.payment_terms, 'tax_id', o.tax_id) from hub_companies o where o.id = i.company_id),
      'contact', (select jsonb_build_object('full_name', c.full_name, 'email', c.email, 'phone', c.phone, 'job_title', c.job_title,
        'address', c.address) from hub_contacts c where c.id = i.contact_id)),
    'seller', (select jsonb_build_object('is_primary', e.is_primary, 'entity_name', e.entity_name, 'legal_name', e.legal_name,
      'registration_number', e.registration_number, 'tax_id', e.tax_id, 'email', e.email, 'phone', e.phone, 'website', e.website,
      'address', e.address, 'logo_url', e.logo_url, 'brand_kit_id', e.brand_kit_id, 'metadata', jsonb_build_object(
        'document_defaults', internal.document_defaults(e.id), 'brand_branding', e.metadata -> 'brand_branding'))
      from equity_entities e where e.id = i.entity_id),
    'bank', internal.bank_details(i.entity_id), 'branding', w.settings -> 'branding', 'details', w.settings -> 'company_details', 'style', w.settings -> 'default_template_set',
      'template', (select jsonb_build_object('html', t.html, 'style', t.style) from internal.paper_templates(w.id) t
        where t.document_type = 'invoice'))
    as shown
  from invoices i join workspaces w on w.id = i.workspace_id where i.id = $1`

export async function readInvoice(sql: Sql, id: string): Promise<ShownInvoice> {
  const [row] = await sql.query<{ shown: ShownInvoice }>(read, [id])
  return row!.shown
}
