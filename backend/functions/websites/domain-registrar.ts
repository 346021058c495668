/*
 * Searches for free domains and, after a payment, settles the purchase and answers whether there
 * is still something to wait for. Both need a signed-in user, but only searches count against the
 * limit. What was typed is reduced to a bare name and its ending before the registrar is asked.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { searchDomains, settlePurchase } from './domains/purchases'

const tld = v.pipe(v.string(), v.toLowerCase(), v.regex(/^[a-z]{2,20}(\.[a-z]{2,10})?$/))
const body = v.variant('action', [
  v.object({
    action: v.literal('search'),
    query: v.pipe(v.string(), v.trim(), v.maxLength(100)),
    tlds: v.pipe(v.array(tld), v.minLength(1), v.maxLength(20)),
  }),
  /** Somebody came back from paying. */
  v.object({ action: v.literal('follow'), purchase_id: v.pipe(v.string(), v.uuid()) }),
])
const searches = limiter(30, 60_000)

/** Looks up domains, and follows those that were bought. */
export default edgeFunction(async (call) => {
  const { userId, asCaller, backend } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const asked = await readBody(call.request, body)
  if (asked.action === 'follow') {
    // Reading as the caller decides who may follow a purchase, because settlePurchase runs as the
    // service and checks no rights.
    const [seen] = await asCaller((sql) => sql.query('select from domain_purchases where id = $1', [asked.purchase_id]))
    if (!seen) throw new FunctionProblem(404, 'This purchase no longer exists')
    return { isWaiting: await settlePurchase(backend, asked.purchase_id) }
  }
  if (!searches.take(userId)) throw new FunctionProblem(429, 'Too many searches. Wait a minute')
  const [name = '', ...ending] = asked.query
    .toLowerCase()
    .replace(/^(https?:\/\/)?(www\.)?/, '')
    .replaceAll(/[^a-z0-9.-]/g, '')
    .split('.')
  if (!name) return { results: [] }
  const wanted = ending.join('.')
  // A valid ending that was typed goes first, and the set drops its double: kiln.com with the
  // endings de and com asks for com, then de.
  const tlds = [...new Set([...(v.is(tld, wanted) ? [wanted] : []), ...asked.tlds])]
  // Hyphens at both ends are cut off, and 63 characters are the most that DNS allows in one label.
  return searchDomains(name.replaceAll(/^-+|(?<!-)-+$/g, '').slice(0, 63), tlds)
})
