import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { linkSecret } from '~/backend/server/links/linkSecret'
import { keepMailFile } from '~/backend/server/mail/keepMailFile'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'
import { buildInvoiceEmailMessage, invoiceLinkMark } from '~/packages/core/documents/buildInvoiceEmailMessage'
import { companyLines } from '~/backend/functions/mail/sending/companyLines'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { splitSignature, withSignature } from '~/packages/core/mail/signatureBlock'
import { invoicePdf, ownLogo } from './invoicePdf'
import { readInvoice } from './readInvoice'

type Written = {
  /** In place of the customer's own address. */
  to?: string[]
  cc?: string[]
  bcc?: string[]
  subject?: string
  message?: string
  /** The message with its looks. */
  html?: string
  /** The file that goes along, where the company has a template of its own. */
  paper?: string
  /** Who sends it; nobody where that happens by itself. */
  from?: { id: string; email: string }
}

/** The way to the invoice, above the signature where the message names no other place for it. */
function withLink(html: string, href: string): string {
  if (html.includes(invoiceLinkMark)) return html.replaceAll(invoiceLinkMark, `<a href="${href}">${href}</a>`)
  const { body, signature } = splitSignature(html)
  return withSignature(`${body}<p><a href="${href}">View invoice</a></p>`, signature)
}

type Found = {
  workspace_id: string
  status: string
  invoice_number: string | null
  total: number | null
  amount_due: number | null
  currency: string | null
  due_date: string | null
  is_late: boolean
  known: 'same' | 'corrected' | null
  email: string | null
  first_name: string | null
  seller: string
}

/** The addresses of deleted customers don’t count: nothing goes there by itself. */
const find = `
  select i.workspace_id, i.status, i.invoice_number, i.total::float, i.amount_due::float, i.currency, i.due_date::text, c.first_name,
    coalesce(i.due_date < (now() at time zone internal.zone_of(i.workspace_id))::date, false) as is_late,
    case when i.status = 'draft' then null when i.corrected_at > i.sent_at then 'corrected' else 'same' end as known,
    coalesce(nullif(btrim(c.email), ''), nullif(btrim(o.email), '')) as email, coalesce(e.legal_name, e.entity_name, w.name) as seller
  from invoices i join workspaces w on w.id = i.workspace_id left join hub_contacts c on c.id = i.contact_id and c.deleted_at is null
    left join hub_companies o on o.id = i.company_id and o.deleted_at is null left join equity_entities e on e.id = i.entity_id
  where i.id = $1 for update of i`

/**
 * Mails an invoice with the link to it, and turns a draft into a sent one: both, or neither. Answers where it went. Who asks
 * has the right to.
 */
export async function sendInvoice(sql: Sql, backend: Backend, id: string, written: Written = {}): Promise<string> {
  const [invoice] = await sql.query<Found>(find, [id])
  if (!invoice) throw new FunctionProblem(404, 'This invoice no longer exists')
  if (['voided', 'cancelled'].includes(invoice.status)) throw new FunctionProblem(409, 'This invoice is voided')
  if (!invoice.total || invoice.total <= 0) {
    throw new FunctionProblem(422, 'Add at least one line item before sending — the invoice total is $0.')
  }
  const to = written.to ?? (invoice.email ? [invoice.email] : [])
  if (to.length === 0) {
    throw new FunctionProblem(
      422,
      'This customer has no email address. Add one (or link a CRM contact) before sending.',
    )
  }
  const secret = await linkSecret(sql, backend.secrets, { kind: 'invoice', id })
  const href = `${backend.address}/p/i/${secret}`
  const { invoice_number: number, first_name: firstName, due_date: dueDate, is_late: isLate, known, seller } = invoice
  const currency = invoice.currency ?? 'USD'
  const isPaid = invoice.status === 'paid'
  const amount = isPaid ? invoice.total : (invoice.amount_due ?? invoice.total)
  const text =
    written.message ??
    `${buildInvoiceEmailMessage({ firstName, number, amount, currency, dueDate, isLate, isPaid, isAttached: true, known })}\n${seller}`
  const shown = await readInvoice(sql, id)
  const logo = () => ownLogo(sql, backend, shown.seller?.logo_url || shown.workspace.brand_logo_url)
  const content = written.paper
    ? new Blob([Buffer.from(written.paper, 'base64')], { type: 'application/pdf' })
    : await invoicePdf(shown, await logo())
  const file = { name: `${number ?? 'Invoice'}.pdf`, content }
  const plain = text.split('\n\n').map((part) => `<p>${escapeMarkup(part).replaceAll('\n', '<br>')}</p>`)
  const sender = { email: written.from?.email ?? '', name: seller }
  const bodyHtml = withLink(written.html ?? plain.join(''), href)
  // What the company has below all mails stands below this one, too, whoever or whatever sends it.
  const html = await companyLines(
    sql,
    { workspaceId: invoice.workspace_id, bodyHtml },
    sender,
    written.from?.id,
    backend.address,
  )
  const letter = {
    cc: written.cc,
    bcc: written.bcc,
    subject:
      written.subject ??
      `${invoice.known === 'corrected' ? 'Corrected invoice' : 'Invoice'} ${number ?? ''} from ${seller}`,
    text: text.replaceAll(invoiceLinkMark, href),
    html: written.html || html !== bodyHtml ? html : undefined,
    link: { label: 'View invoice', href },
    attachments: [await keepMailFile(sql, backend, invoice.workspace_id, file)],
  }
  await sendToCustomer(sql, invoice.workspace_id, to, letter, ['finance', 'sales'])
  await sql.query(
    `update invoices set status = case status when 'draft' then 'sent' else status end, sent_at = now() where id = $1`,
    [id],
  )
  return to.join(', ')
}
