import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { isReadByCustomer } from '~/backend/server/links/isReadByCustomer'
import { linkFields, openLink, perMinute } from '~/backend/server/links/openLink'

const tries = perMinute(60)
const body = v.object({ ...linkFields, action: v.picklist(['view', 'seen']) })

/** An invoice with all that its customer may read: what stands on the paper, and how we look there. */
const read = `
  select jsonb_build_object('status', i.status, 'amount_due', i.amount_due, 'workspace', jsonb_build_object('name', w.name,
      'logo_url', w.logo_url, 'brand_logo_url', w.brand_logo_url, 'favicon_url', w.favicon_url, 'brand_favicon_url', w.brand_favicon_url),
    'color', coalesce(w.settings -> 'branding' ->> 'primary_color', w.brand_primary_color),
    'paper', jsonb_build_object('number', i.invoice_number, 'title', i.title, 'issue_date', i.issue_date, 'until', i.due_date,
      'currency', i.currency, 'items', coalesce(i.items, '[]'), 'subtotal', i.subtotal, 'discount', i.discount_amount,
      'discount_rate', i.discount_rate, 'tax_amount', i.tax_amount, 'tax_rate', i.tax_rate, 'total', i.total, 'paid', i.amount_paid,
      'credit', i.credit_amount, 'due', i.amount_due, 'terms', i.terms, 'notes', i.notes,
      'company', (select jsonb_build_object('name', o.name, 'email', o.email, 'headquarters', o.headquarters, 'address', o.address,
        'payment_terms', o.payment_terms) from hub_companies o where o.id = i.company_id),
      'contact', (select jsonb_build_object('full_name', c.full_name, 'email', c.email, 'phone', c.phone, 'job_title', c.job_title,
        'address', c.address) from hub_contacts c where c.id = i.contact_id)),
    'seller', (select jsonb_build_object('is_primary', e.is_primary, 'entity_name', e.entity_name, 'legal_name', e.legal_name,
      'registration_number', e.registration_number, 'tax_id', e.tax_id, 'email', e.email, 'phone', e.phone, 'website', e.website,
      'address', e.address, 'logo_url', e.logo_url, 'brand_kit_id', e.brand_kit_id, 'metadata', jsonb_build_object(
        'document_defaults', e.metadata -> 'document_defaults', 'brand_branding', e.metadata -> 'brand_branding'))
      from equity_entities e where e.id = i.entity_id),
    'branding', w.settings -> 'branding', 'details', w.settings -> 'company_details', 'style', w.settings -> 'default_template_set')
    as shown
  from invoices i join workspaces w on w.id = i.workspace_id where i.id = $1`

/** An invoice for its customer. Whoever has it before their eyes has seen it; colleagues who look do not count. */
export default edgeFunction(async (call) => {
  const { action, ...sent } = await readBody(call.request, body)
  const link = await openLink(call, 'invoice', sent, tries)
  if (action === 'view') {
    const [row] = await call.asService((sql) => sql.query<{ shown: object }>(read, [link.id]))
    return row!.shown
  }
  if (await isReadByCustomer(call, link)) {
    await call.asService((sql) =>
      sql.query(
        `update invoices set viewed_at = coalesce(viewed_at, now()), status = case status when 'sent' then 'viewed' else status end
         where id = $1 and (viewed_at is null or status = 'sent')`,
        [link.id],
      ),
    )
  }
  return { ok: true }
})
