/*
 * Opens the purchase of a domain for a website that the caller may contribute to. It asks the
 * registrar anew whether the domain is free and what it costs, so neither is taken from the
 * request, and passes the result to openPurchase for a payment address. The request brings the id
 * of the purchase, which makes a repeated request the same purchase.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { openPurchase, searchDomains } from './domains/purchases'

const id = v.pipe(v.string(), v.uuid())
/**
 * The domain is put in lower case before the pattern is tried, so Kiln.com passes as kiln.com. A
 * name without a dot is refused.
 */
const body = v.object({
  purchase_id: id,
  website_id: id,
  domain: v.pipe(v.string(), v.toLowerCase(), v.maxLength(190), v.regex(/^[a-z0-9-]+(\.[a-z0-9-]+)+$/)),
  years: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(10)), 1),
})

/** Begins to buy a domain for a website, at the price that the registrar names at this moment. */
export default edgeFunction(async (call) => {
  const { purchase_id, website_id, domain, years } = await readBody(call.request, body)
  const [site] = await call.asCaller((sql) =>
    sql.query<{ workspace_id: string }>(
      `select workspace_id from websites where id = $1 and workspace_id in (select my_workspaces('website', 'contribute'))`,
      [website_id],
    ),
  )
  if (!site) throw new FunctionProblem(403, 'You may not change this website')
  // Only the first dot divides: kiln.co.uk becomes the name kiln and the ending co.uk.
  const [name = '', ...ending] = domain.split('.')
  const { results } = await searchDomains(name, [ending.join('.')])
  const found = results.find((one) => one.domain === domain)
  if (!found?.available) throw new FunctionProblem(409, 'Somebody else has taken this domain in the meantime')
  const { workspace_id } = site
  const { price, currency } = found
  const purchase = { id: purchase_id, workspace_id, website_id, domain, years, renews: null, price, currency }
  return { url: await openPurchase(call.backend, { ...purchase, userId: call.userId }) }
})
