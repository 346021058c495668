import type { Sql } from '~/backend/server/database/database'
import type { Json } from '~/packages/db/database.types'

type Text = string | null

/** An invoice with all that its customer may read: what stands on the paper, and how we look there. */
export type ShownInvoice = {
  status: string
  amount_due: number | null
  /** Since the customer got it first. */
  corrected_on?: Text
  /** By card, at the service that the workspace has connected. */
  can_pay: boolean
  workspace: { name: string; logo_url: Text; brand_logo_url: Text; color: Text }
  paper: {
    type: 'invoice' | 'credit_note'
    number: Text
    /** Of a credit note: for which invoice it is, and why. */
    invoice_number?: Text
    reason?: Text
    title: Text
    issue_date: Text
    until?: Text
    currency: Text
    items: Json
    terms: Text
    notes: Text
    company: { name: string; email: Text; headquarters: Text; address: Json; tax_id: Text } | null
    contact: { full_name: Text; email: Text; address: Json } | null
  } & Record<'subtotal' | 'discount' | 'discount_rate' | 'tax_amount' | 'tax_rate' | 'total', number | null> &
    Partial<Record<'paid' | 'credit' | 'due', number | null>>
  seller:
    | (Record<
        'entity_name' | 'legal_name' | 'registration_number' | 'tax_id' | 'email' | 'phone' | 'website' | 'logo_url',
        Text
      > & { is_primary: boolean | null; address: Json; metadata: Json })
    | null
  details: Json
  /** Where questions go, if the seller names no address. */
  email: Text
  /** Where it can be paid. */
  bank?: Json
}

/** What both kinds of papers say alike. */
const read = (table: string, type: string, facts: string, own: string) => `
  select jsonb_build_object(${facts}, 'workspace', internal.seller_signs(w, p.entity_id), 'fonts', internal.fonts_for_visitors(w.id),
    'paper', jsonb_build_object(${own}, 'title', p.title, 'issue_date', p.issue_date,
      'language', coalesce(p.language, internal.paper_language(p.contact_id, p.company_id, p.created_by)),
      'currency', p.currency, 'items', coalesce(p.items, '[]'), 'subtotal', p.subtotal, 'discount', p.discount_amount,
      'discount_rate', p.discount_rate, 'tax_amount', p.tax_amount, 'tax_rate', p.tax_rate, 'total', p.total, 'terms', p.terms, 'notes', p.notes,
      'company', (select jsonb_build_object('name', o.name, 'email', o.email, 'headquarters', o.headquarters, 'address', o.address,
        'payment_terms', o.payment_terms, 'tax_id', o.tax_id) from hub_companies o where o.id = p.company_id),
      'contact', (select jsonb_build_object('full_name', c.full_name, 'email', c.email, 'phone', c.phone, 'job_title', c.job_title,
        'address', c.address) from hub_contacts c where c.id = p.contact_id)),
    'seller', (select jsonb_build_object('is_primary', e.is_primary, 'entity_name', e.entity_name, 'legal_name', e.legal_name,
      'registration_number', e.registration_number, 'tax_id', e.tax_id, 'email', e.email, 'phone', e.phone, 'website', e.website,
      'address', e.address, 'logo_url', e.logo_url, 'brand_kit_id', e.brand_kit_id, 'metadata', jsonb_build_object(
        'document_defaults', internal.document_defaults(e.id), 'brand_branding', e.metadata -> 'brand_branding'))
      from equity_entities e where e.id = p.entity_id),
    'email', internal.reached_at(w.id, '{finance,sales}', p.created_by), 'branding', w.settings -> 'branding', 'details', w.settings -> 'company_details', 'style', w.settings -> 'default_template_set',
    'template', (select jsonb_build_object('html', t.html, 'style', t.style) from internal.paper_templates(w.id) t
      where t.document_type = '${type}'))
    as shown
  from ${table} p join workspaces w on w.id = p.workspace_id where p.id = $1`

const papers = {
  invoice: read(
    'invoices',
    'invoice',
    `'can_pay', p.status not in ('paid', 'voided', 'cancelled') and p.amount_due > 0 and exists (
      select from workspace_integrations s where s.workspace_id = p.workspace_id and s.integration_type = 'stripe' and s.is_active),
    'status', p.status, 'amount_due', p.amount_due, 'bank', internal.bank_details(p.entity_id, p.currency),
    'corrected_on', (p.corrected_at at time zone internal.zone_of(p.workspace_id))::date`,
    `'type', 'invoice', 'number', p.invoice_number, 'until', p.due_date, 'paid', p.amount_paid, 'credit', p.credit_amount, 'due', p.amount_due`,
  ),
  credit_note: read(
    'credit_notes',
    'credit_note',
    `'can_pay', false, 'status', p.status, 'amount_due', 0`,
    `'type', 'credit_note', 'number', p.credit_number, 'reason', p.reason,
      'invoice_number', (select invoice_number from invoices where id = p.invoice_id)`,
  ),
}

/** An invoice or a credit note as its customer may read it. */
export async function readPaper(sql: Sql, kind: keyof typeof papers, id: string): Promise<ShownInvoice> {
  const [row] = await sql.query<{ shown: ShownInvoice }>(papers[kind], [id])
  return row!.shown
}
