/*
 * Refunds one completed payment in two steps whose order matters: the charge goes back at Stripe
 * first, and the database function then books the refund. The payment is read with the caller's
 * own rights, while the booking runs as the service, so the checks between the two are what guards
 * it.
 */
import * as v from 'valibot'
import { openStripe } from '~/backend/functions/finance/stripe/openStripe'
import { refundCharge } from '~/backend/functions/finance/stripe/refundCharge'
import { stripeAmount } from '~/backend/functions/finance/stripe/stripeAmount'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  paymentId: id,
  reason: v.nullish(v.pipe(v.string(), v.maxLength(500))),
  /** The till beside the device, out of which cash is taken if it is open. */
  tillId: v.nullish(id),
})

type Payment = { workspace_id: string; status: string; charge_id: string | null; amount: number; currency: string }

/** Gives a payment back: first at the card service, if that took it, and then in all books of the shop at once. */
export default edgeFunction(async (call) => {
  const { paymentId, reason, tillId } = await readBody(call.request, body)
  const [payment] = await call.asCaller((sql) =>
    sql.query<Payment>(
      `select p.workspace_id, p.status, p.charge_id, p.amount, o.currency from epos_payments p join epos_orders o on o.id = p.order_id
       where p.id = $1 and o.venue_id in (select my_venues('void'))`,
      [paymentId],
    ),
  )
  // No row comes back both for an unknown payment and for one in a venue where the caller lacks
  // the 'void' right, so both get the same 403.
  if (!payment) throw new FunctionProblem(403, 'You may not refund payments of this venue')
  if (payment.status === 'refunded') throw new FunctionProblem(409, 'This payment has been refunded already')
  if (payment.status !== 'completed') throw new FunctionProblem(409, 'Only a completed payment can be refunded')
  // A payment without a charge skips Stripe and is only booked.
  if (payment.charge_id) {
    const stripe = await openStripe(call.backend, payment.workspace_id)
    const amount = stripeAmount(Number(payment.amount), payment.currency.toLowerCase())
    // If this throws, the call ends here and the books still show the payment as completed.
    await refundCharge(stripe, { charge: payment.charge_id, amount, subject: paymentId })
  }
  const [refunded] = await call.asService((sql) =>
    sql.query<{ amount: number }>('select r.amount from internal.refund_payment($1, $2, $3) r', [
      paymentId,
      reason ?? null,
      tillId ?? null,
    ]),
  )
  // A missing row or a null amount is answered as 0.
  return { amount: Number(refunded?.amount ?? 0) }
})
