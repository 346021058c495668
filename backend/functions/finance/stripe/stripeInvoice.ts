import type { Backend } from '~/backend/server/backend'
import { service, type Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { hearFromStripe } from './hearFromStripe'
import { openStripe, type Stripe } from './openStripe'
import { amountOf, smallestAmount, stripeAmount } from './stripeAmount'

/** An invoice as Stripe has it. */
export type StripeInvoice = {
  id: string
  status: 'draft' | 'open' | 'paid' | 'uncollectible' | 'void'
  currency: string
  total: number
  amount_paid: number
  hosted_invoice_url: string | null
}

type Owed = {
  workspace_id: string
  invoice_number: string | null
  status: string
  amount_due: number
  currency: string
  days: number
  stripe_invoice_id: string | null
  email: string | null
  name: string | null
}

const find = `
  select i.workspace_id, i.invoice_number, i.status, coalesce(i.amount_due, 0)::float8 as amount_due, coalesce(i.currency, 'USD') as currency,
    greatest(i.due_date - internal.today_in(i.workspace_id), 1) as days, i.stripe_invoice_id,
    coalesce(nullif(btrim(c.email), ''), nullif(btrim(o.email), '')) as email, coalesce(o.name, c.full_name) as name
  from invoices i left join hub_contacts c on c.id = i.contact_id left join hub_companies o on o.id = i.company_id where i.id = $1`

async function readOwed(backend: Backend, id: string): Promise<Owed> {
  const [owed] = await backend.database.transaction(service, (sql) => sql.query<Owed>(find, [id]))
  if (!owed) throw new FunctionProblem(404, 'This invoice no longer exists')
  return owed
}

const isOver = ({ status, amount_due }: Owed) => ['paid', 'voided', 'cancelled'].includes(status) || amount_due <= 0

/** Books what was paid at Stripe, once, however often it is told. */
export const takePayment = (sql: Sql, workspaceId: string, { id, amount_paid, currency }: StripeInvoice) =>
  sql.query('select internal.take_card_payment($1, $2, $3, $4)', [
    workspaceId,
    id,
    amountOf(amount_paid, currency),
    smallestAmount(currency),
  ])

/** Asks Stripe how an invoice stands, and books it if it is paid. None where another account had it that was connected then. */
export async function settle(
  stripe: Stripe,
  backend: Backend,
  workspaceId: string,
  id: string,
): Promise<StripeInvoice | undefined> {
  const invoice = await stripe.find<StripeInvoice>(`invoices/${id}`)
  if (invoice?.status === 'paid') {
    await backend.database.transaction(service, (sql) => takePayment(sql, workspaceId, invoice))
  }
  return invoice
}

/** Nobody pays it any more. */
export async function endStripeInvoice(stripe: Stripe, { id, status }: StripeInvoice): Promise<void> {
  if (status === 'open' || status === 'uncollectible') await stripe.post(`invoices/${id}/void`, {}, id)
}

/**
 * The invoice at Stripe that asks for exactly what is still owed of ours. One that asks for another amount, because somebody
 * has credited a part since, makes room for a new one.
 */
export async function openStripeInvoice(backend: Backend, id: string): Promise<StripeInvoice> {
  const owed = await readOwed(backend, id)
  if (isOver(owed)) throw new FunctionProblem(409, 'There is nothing left to pay for this invoice')
  const { workspace_id: workspaceId, invoice_number: number, currency, stripe_invoice_id: formerId, email, name } = owed
  const stripe = await openStripe(backend, workspaceId)
  await hearFromStripe(stripe, backend, workspaceId)

  const former = formerId ? await settle(stripe, backend, workspaceId, formerId) : undefined
  // What was paid there may have been a part.
  const rest = former?.status === 'paid' ? await readOwed(backend, id) : owed
  if (former && isOver(rest)) return former
  const amount = stripeAmount(rest.amount_due, currency)
  if (former?.status === 'open' && former.total === amount && former.currency === currency.toLowerCase()) return former
  if (former) await endStripeInvoice(stripe, former)

  const subject = `${id} after ${formerId ?? 'none'}: ${amount} ${currency}`
  const metadata = { invoice_id: id, invoice_number: number ?? undefined }
  const customer = await stripe.post<{ id: string }>(
    'customers',
    { name: name ?? undefined, email: email ?? undefined, metadata },
    subject,
  )
  const draft = await stripe.post<StripeInvoice>(
    'invoices',
    {
      customer: customer.id,
      currency: currency.toLowerCase(),
      collection_method: 'send_invoice',
      days_until_due: owed.days,
      auto_advance: false,
      pending_invoice_items_behavior: 'exclude',
      metadata,
    },
    subject,
  )
  const description = `Invoice ${number ?? ''}`.trim()
  const item = { customer: customer.id, invoice: draft.id, amount, currency: currency.toLowerCase(), description }
  await stripe.post('invoiceitems', item, subject)
  const open = await stripe.post<StripeInvoice>(`invoices/${draft.id}/finalize`, { auto_advance: false }, subject)
  // Also one that asks for too much: the next try then begins anew.
  await backend.database.transaction(service, (sql) =>
    sql.query('update invoices set stripe_invoice_id = $2 where id = $1', [id, open.id]),
  )
  if (open.total !== amount) {
    await endStripeInvoice(stripe, open)
    throw new FunctionProblem(
      502,
      'Stripe asks for another amount than this invoice. Check the taxes and discounts there',
    )
  }
  return open
}
