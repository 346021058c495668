import * as v from 'valibot'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { findNumbersForSale } from './phones/numbersForSale'
import { hasProvider } from './phones/providerAccount'

const request = v.object({
  workspaceId: v.pipe(v.string(), v.uuid()),
  countryCode: v.pipe(v.string(), v.regex(/^[A-Z]{2}$/)),
  type: v.picklist(['local', 'mobile', 'tollfree']),
})
const searches = limiter(30, 60_000)

/** Numbers that the provider has in a country, for administrators. */
export default edgeFunction(async (call) => {
  const { workspaceId, countryCode, type } = await readBody(call.request, request)
  const userId = await requireMember(call, workspaceId)
  const [managed] = await call.asCaller((sql) =>
    sql.query(`select from my_workspaces('members', 'contribute') id where id = $1`, [workspaceId]),
  )
  if (!managed) throw new FunctionProblem(403, 'Only administrators look for numbers')
  if (!hasProvider()) throw new FunctionProblem(503, 'Telephony is not connected')
  if (!searches.take(userId)) throw new FunctionProblem(429, 'These are many searches. Wait a minute')
  return { numbers: await findNumbersForSale(countryCode, type) }
})
