import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { Stripe } from './openStripe'

/** Amounts are in the smallest coins. */
type Refund = { id: string; status: string; amount: number | string }
type Wish = { charge: string; amount: number; subject: string }

/** Gives back by card what was paid by card, once for the same `subject`. */
export async function refundCharge(stripe: Stripe, { charge, amount, subject }: Wish): Promise<void> {
  // Where the answer to an earlier try got lost, the money is back by now; a part of it may be by hand.
  const { data } = await stripe.get<{ data: Refund[] }>(`refunds?payment_intent=${charge}`)
  const isBack = ({ status }: Refund) => status === 'succeeded' || status === 'pending'
  const left = amount - data.filter(isBack).reduce((sum, refund) => sum + Number(refund.amount), 0)
  if (left <= 0) return
  const refund = await stripe.post<Refund>('refunds', { payment_intent: charge, amount: left }, subject)
  if (['failed', 'canceled'].includes(refund.status)) {
    throw new FunctionProblem(422, 'The card service has declined the refund. Nothing has changed')
  }
}
