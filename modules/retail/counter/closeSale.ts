import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { queueWrite } from '~/packages/core/offline/writeQueue'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import type { Json } from '~/packages/db/database.types'
import type { Venue } from '~/modules/retail/services/venue'
import { saleRequest, type Sale } from '~/modules/retail/services/sale/sale'

/** Who sells, where, and into which till. */
export type Counter = { venue: Venue; session: string | undefined; till: string | null }

type Words = {
  /** "Sale of €42.50": how the sale is called while it waits. */
  label: string
  needsConnection: string
  parkedNeedsConnection: string
  /** The money may have been taken already. */
  unanswered: string
}

/** Whether a sale can wait: only the money in the drawer is there without a connection, and parked orders may be paid elsewhere. */
export const canWait = ({ orderId, orders, payments, points }: Sale): boolean =>
  !orderId && orders.length === 0 && points === 0 && payments.every(({ method }) => method === 'cash')

/** Long enough for a slow line, and short for a customer who waits for their change. What cannot wait gets more time. */
const patience = 6000
const longPatience = 20_000

export const requestOf = (sale: Sale, { venue, session, till }: Counter) => ({
  ...saleRequest(sale, venue.currency),
  venue_id: venue.id,
  session: session ?? null,
  till,
})

/** Closes a sale, or keeps it until there is a connection. What was sent and got no answer counts once all the same. */
export async function closeSale(sale: Sale, counter: Counter, words: Words): Promise<'sent' | 'waiting'> {
  const request: Json = requestOf(sale, counter)
  const mayWait = canWait(sale)
  if (onlineMonitor.online) {
    const answer = await backendClient
      .rpc('complete_sale', { p_sale: request })
      .abortSignal(AbortSignal.timeout(mayWait ? patience : longPatience))
    if (!answer.error) return 'sent'
    if (answer.status !== 0 && answer.status < 500) throw answer.error
    if (!mayWait) throw refusal(words.unanswered)
  }
  if (!mayWait) {
    const isParked = sale.orderId !== undefined || sale.orders.length > 0
    throw refusal(isParked ? words.parkedNeedsConnection : words.needsConnection)
  }
  const values = { p_sale: { ...request, sold_at: new Date().toISOString() } }
  await queueWrite({ kind: 'call', resource: 'complete_sale', label: words.label, madeId: sale.id, values })
  return 'waiting'
}
