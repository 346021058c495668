/*
 * Opens the payment for further years of a domain. A renewal is a purchase of its own that points
 * to the first one through renews, and settlePurchase goes by that when it asks the registrar and
 * moves the end date. Before that, the first purchase must be one the caller may contribute to,
 * and nobody else may hold the domain by now.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { type DomainPurchase, openPurchase, searchDomains } from './domains/purchases'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  purchaseId: id,
  /** Of this renewal, so that the same request is one. */
  renewalId: v.optional(id, () => crypto.randomUUID()),
  years: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(10)), 1),
})

/** Begins to renew a domain that was bought here. */
export default edgeFunction(async (call) => {
  const { purchaseId, renewalId, years } = await readBody(call.request, body)
  // Only a first purchase can be renewed, not a renewal, whose renews is set. An expired one is
  // allowed, one that is unpaid or failed is not.
  const [bought] = await call.asCaller((sql) =>
    sql.query<DomainPurchase>(
      `select * from domain_purchases where id = $1 and renews is null and status in ('active', 'expired')
       and workspace_id in (select my_workspaces('website', 'contribute'))`,
      [purchaseId],
    ),
  )
  if (!bought) throw new FunctionProblem(403, 'You may not renew this domain')
  const { workspace_id, website_id, domain } = bought
  // Asked as the service, because the other holder may be in a workspace that the caller cannot
  // see. Without this, somebody whose domain lapsed could pay for one that now belongs to others.
  const [other] = await call.asService((sql) =>
    sql.query(`select from domain_purchases where domain = $1 and id <> $2 and renews is null and status = 'active'`, [
      domain,
      purchaseId,
    ]),
  )
  if (other) throw new FunctionProblem(409, 'Somebody else has taken this domain in the meantime')
  const [name = '', ...ending] = domain.split('.')
  const { results } = await searchDomains(name, [ending.join('.')])
  const found = results.find((one) => one.domain === domain)
  // Whether the domain is available does not matter here, since one that is to be renewed is
  // normally registered. Only its price is needed.
  if (!found) throw new FunctionProblem(502, 'REGISTRAR_API_ERROR: The registrar names no price')
  const purchase = { id: renewalId, workspace_id, website_id, domain, years, renews: purchaseId }
  const price = found.renewal_price ?? found.price
  return {
    url: await openPurchase(call.backend, { ...purchase, price, currency: found.currency, userId: call.userId }),
  }
})
