import * as v from 'valibot'
import { edgeFunction, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { isReadByCustomer } from '~/backend/server/links/isReadByCustomer'
import { linkFields, openLink, perMinute, type OpenLink } from '~/backend/server/links/openLink'
import { readPaper } from './sending/readInvoice'
import { mayAsk } from './stripe/mayAsk'
import { openStripe } from './stripe/openStripe'
import { openStripeInvoice, settle } from './stripe/stripeInvoice'

const tries = perMinute(60)
const body = v.object({
  ...linkFields,
  kind: v.optional(v.picklist(['invoice', 'credit_note']), 'invoice'),
  action: v.picklist(['view', 'seen', 'pay', 'ask']),
})

/** Stripe may know of a payment before it has told us. What was paid there may have been a part. */
async function isPaidNow({ asService, backend }: FunctionCall, { id, workspace_id }: OpenLink): Promise<boolean> {
  const read = () =>
    asService(async (sql) => {
      const [invoice] = await sql.query<{ status: string; stripe_invoice_id: string | null }>(
        'select status, stripe_invoice_id from invoices where id = $1',
        [id],
      )
      return invoice
    })
  const invoice = await read()
  if (!invoice?.stripe_invoice_id || invoice.status === 'paid' || !(await mayAsk(backend, id))) {
    return invoice?.status === 'paid'
  }
  await settle(await openStripe(backend, workspace_id), backend, workspace_id, invoice.stripe_invoice_id)
  return (await read())?.status === 'paid'
}

/** An invoice, or a credit for one, for its customer. Whoever has it before their eyes has seen it; colleagues who look do not count. */
export default edgeFunction(async (call) => {
  const { action, kind, ...sent } = await readBody(call.request, body)
  const link = await openLink(call, kind, sent, tries)
  if (action === 'view') return call.asService((sql) => readPaper(sql, kind, link.id))
  if (kind === 'credit_note') return { ok: true }
  if (action === 'pay') return { url: (await openStripeInvoice(call.backend, link.id)).hosted_invoice_url }
  if (action === 'ask') return { isPaid: await isPaidNow(call, link) }
  if (await isReadByCustomer(call, link)) {
    await call.asService(async (sql) => {
      await sql.query(
        `update invoices set viewed_at = coalesce(viewed_at, now()), status = case status when 'sent' then 'viewed' else status end
         where id = $1 and (viewed_at is null or status = 'sent')`,
        [link.id],
      )
      await sql.query(`select internal.note_invoice($1, 'opened')`, [link.id])
    })
  }
  return { ok: true }
})
