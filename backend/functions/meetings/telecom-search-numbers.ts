import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { findHeldNumbers, numbersInUse } from './phones/heldNumbers'
import { findNumbersForSale } from './phones/numbersForSale'
import { hasProvider } from './phones/providerAccount'
import { requireAdministrator } from './phones/requireAdministrator'

const request = v.object({
  workspaceId: v.pipe(v.string(), v.uuid()),
  countryCode: v.pipe(v.string(), v.regex(/^[A-Z]{2}$/)),
  type: v.picklist(['local', 'mobile', 'tollfree']),
})
const searches = limiter(30, 60_000)

/** Numbers that the provider has in a country, and those that the account holds already and nobody uses, for administrators. */
export default edgeFunction(async (call) => {
  const { workspaceId, countryCode, type } = await readBody(call.request, request)
  const userId = await requireAdministrator(call, workspaceId)
  if (!hasProvider()) throw new FunctionProblem(503, 'Telephony is not connected')
  if (!searches.take(userId)) throw new FunctionProblem(429, 'These are many searches. Wait a minute')
  const [numbers, held] = await Promise.all([findNumbersForSale(countryCode, type), findHeldNumbers(countryCode, type)])
  const inUse = await call.asService((sql) =>
    numbersInUse(
      sql,
      held.map(({ phoneNumber }) => phoneNumber),
    ),
  )
  return { numbers, ownedNumbers: held.filter(({ phoneNumber }) => !inUse.has(phoneNumber)) }
})
