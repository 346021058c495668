/*
 * Finds telephone numbers of one country and type: those for sale, and those the account holds
 * unused. With a `workspaceId` its administrator may ask; without one it takes an operator, for
 * whom the checks of the workspace and the region are skipped. Each early answer has the shape of
 * the full one, with empty lists and two flags that tell how far it got.
 */
import * as v from 'valibot'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { findHeldNumbers, numbersInUse } from './provider/heldNumbers'
import { findNumbersForSale } from './provider/numbersForSale'
import { isTelephonyOpen } from './provider/mayOrder'
import { hasProvider } from './provider/providerAccount'
import { requireAdministrator } from './provider/requireAdministrator'

const request = v.object({
  /** Without it whoever runs the platform looks for its own numbers. */
  workspaceId: v.optional(v.pipe(v.string(), v.uuid())),
  countryCode: v.pipe(v.string(), v.regex(/^[A-Z]{2}$/)),
  type: v.picklist(['local', 'mobile', 'tollfree']),
})
/**
 * Taken just before the provider is asked, so answers that end earlier use up nothing.
 */
const searches = limiter(30, 60_000)

async function requireOperator({ userId, asCaller }: FunctionCall): Promise<string> {
  // Asked as the caller and not as the service, since the function is given no user.
  const [right] = await asCaller((sql) => sql.query<{ may: boolean }>(`select operator_may('phones.numbers') as may`))
  if (!userId || !right?.may) throw new FunctionProblem(403, 'Your role on the platform does not include this')
  return userId
}

/** Operators say for each country whether workspaces get mobile numbers there, and those of landlines. */
async function isOffered({ asService }: FunctionCall, country: string, type: string): Promise<boolean> {
  const [region] = await asService((sql) =>
    sql.query<{ mobile: boolean; local: boolean }>(
      'select supports_mobile as mobile, supports_landline as local from platform_telecom_regions where country_code = $1',
      [country],
    ),
  )
  // A country without a row counts as offered, and so does `tollfree` everywhere. With `mobile`
  // false and `local` true, only a search for mobile numbers is turned away.
  return region && (type === 'mobile' || type === 'local') ? region[type] : true
}

/** Numbers that the provider has in a country, and those that the account holds already and nobody uses, for administrators. */
export default edgeFunction(async (call) => {
  const { workspaceId, countryCode, type } = await readBody(call.request, request)
  const userId = await (workspaceId ? requireAdministrator(call, workspaceId) : requireOperator(call))
  // `isOpen` has not been looked up at this point; `isConnected` is what counts.
  if (!hasProvider()) return { isConnected: false, isOpen: true, numbers: [], ownedNumbers: [] }
  if (workspaceId && !(await isTelephonyOpen(call.backend.database, workspaceId)))
    return { isConnected: true, isOpen: false, numbers: [], ownedNumbers: [] }
  if (workspaceId && !(await isOffered(call, countryCode, type)))
    return { isConnected: true, isOpen: true, numbers: [], ownedNumbers: [] }
  if (!searches.take(userId)) throw new FunctionProblem(429, 'Too many searches. Wait a minute')
  // Both run at once, and if either fails the whole search does.
  const [numbers, held] = await Promise.all([findNumbersForSale(countryCode, type), findHeldNumbers(countryCode, type)])
  const inUse = await call.asService((sql) =>
    numbersInUse(
      sql,
      held.map(({ phoneNumber }) => phoneNumber),
    ),
  )
  return {
    isConnected: true,
    isOpen: true,
    numbers,
    ownedNumbers: held.filter(({ phoneNumber }) => !inUse.has(phoneNumber)),
  }
})
