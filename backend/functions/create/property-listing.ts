import * as v from 'valibot'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { takeToday } from '~/backend/server/limits'

const term = v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(200))
const wish = v.object({ search_key: term, search_term: term })

const address = v.pipe(v.string(), v.url(), v.startsWith('https://'))
const value = v.union([v.string(), v.number()])
type Listing = { values: Record<string, string>; photos: string[] }

const title = 'The service of property listings'
const asks = limiter(60, 60_000)

/** What the service says, without fields that nobody could read. */
const listingOf = ({ values, photos }: Record<string, unknown>): Listing => ({
  values: Object.fromEntries(
    Object.entries(values !== null && typeof values === 'object' ? values : {}).flatMap(([key, said]) =>
      v.is(value, said) && said !== '' ? [[key, String(said)]] : [],
    ),
  ),
  photos: (Array.isArray(photos) ? photos : []).filter((photo): photo is string => v.is(address, photo)).slice(0, 100),
})

/** Finds what is known of a house or flat that a design was made for, at the address that the settings name. */
export default edgeFunction(async ({ request, userId, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const wanted = await readBody(request, wish)
  const { PROPERTY_LISTINGS_ADDRESS: service, PROPERTY_LISTINGS_KEY: key } = process.env
  const none: Listing | null = null
  if (!service) return { isConnected: false, listing: none }
  if (!asks.take(userId)) throw new FunctionProblem(429, 'Too many attempts. Wait a minute')
  if (!(await takeToday(backend.database, 'listingsInDay', userId)))
    throw new FunctionProblem(429, 'You have looked up many properties today. Try again tomorrow')
  const url = new URL(service)
  for (const [name, text] of Object.entries(wanted)) url.searchParams.set(name, text)
  const headers: HeadersInit = key ? { authorization: `Bearer ${key}` } : {}
  const answer = await sendOutside({ title }, { url: url.href, headers }).catch((error: unknown) => {
    throw error instanceof ConnectionProblem ? new FunctionProblem(502, `${title} cannot be reached`) : error
  })
  if (answer.status === 404) return { isConnected: true, listing: none }
  if (!answer.ok) throw new FunctionProblem(502, `${title} answered ${answer.status}`)
  const listing = listingOf(await readFields(answer))
  const isEmpty = Object.keys(listing.values).length === 0 && listing.photos.length === 0
  return { isConnected: true, listing: isEmpty ? none : listing }
})
