import * as v from 'valibot'
import { openStripe } from '~/backend/functions/finance/stripe/openStripe'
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
/** Its amount is in the smallest coins. */
type Refund = { id: string; status: string; amount: number | string }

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
  if (!payment) throw new FunctionProblem(403, 'You may not refund payments of this venue')
  if (payment.status === 'refunded') throw new FunctionProblem(409, 'This payment has been refunded already')
  if (payment.status !== 'completed') throw new FunctionProblem(409, 'Only a completed payment can be refunded')
  if (payment.charge_id) {
    const stripe = await openStripe(call.backend, payment.workspace_id)
    // Where the answer to an earlier try got lost, the money is back by now; a part of it may be by hand.
    const { data } = await stripe.get<{ data: Refund[] }>(`refunds?payment_intent=${payment.charge_id}`)
    const isBack = ({ status }: Refund) => status === 'succeeded' || status === 'pending'
    const back = data.filter(isBack).reduce((sum, refund) => sum + Number(refund.amount), 0)
    const amount = stripeAmount(Number(payment.amount), payment.currency.toLowerCase()) - back
    const refund =
      amount > 0
        ? await stripe.post<Refund>('refunds', { payment_intent: payment.charge_id, amount }, paymentId)
        : undefined
    if (refund && ['failed', 'canceled'].includes(refund.status)) {
      throw new FunctionProblem(422, 'The card service has declined the refund. Nothing has changed')
    }
  }
  const [refunded] = await call.asService((sql) =>
    sql.query<{ amount: number }>('select r.amount from internal.refund_payment($1, $2, $3) r', [
      paymentId,
      reason ?? null,
      tillId ?? null,
    ]),
  )
  return { amount: Number(refunded?.amount ?? 0) }
})
