import { isFunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { Stripe } from './openStripe'

/** Whether a bank has refused what it was to pay days later, such as a direct debit. A key that may not ask does not know. */
export async function hasBounced(stripe: Stripe, payment: string | null | undefined): Promise<boolean> {
  if (!payment) return false
  const found = await stripe.find<{ status: string }>(`payment_intents/${payment}`).catch((error: unknown) => {
    if (isFunctionProblem(error) && error.status < 500) return undefined
    throw error
  })
  return found !== undefined && ['requires_payment_method', 'canceled'].includes(found.status)
}
