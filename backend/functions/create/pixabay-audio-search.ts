import * as v from 'valibot'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const wish = v.object({
  query: v.pipe(v.string(), v.trim(), v.maxLength(200)),
  page: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(100)), 1),
  per_page: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(50)), 20),
})

const hit = v.object({
  id: v.union([v.number(), v.string()]),
  title: v.nullish(v.string()),
  /** In seconds. */
  duration: v.number(),
  audio_url: v.pipe(v.string(), v.url()),
})
type Hit = v.InferOutput<typeof hit>

const title = 'The music search'

/** Finds music at the address that the settings name. */
export default edgeFunction(async ({ request, userId }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { query, page, per_page } = await readBody(request, wish)
  const { MUSIC_SEARCH_ADDRESS: address, MUSIC_SEARCH_KEY: key = '' } = process.env
  if (!address) return { isConnected: false, hits: [] as Hit[] }
  const url = new URL(address)
  for (const [name, value] of Object.entries({ key, q: query, page, per_page }))
    url.searchParams.set(name, String(value))
  const answer = await sendOutside({ title }, { url: url.href, headers: {} }).catch((error: unknown) => {
    throw error instanceof ConnectionProblem ? new FunctionProblem(502, `${title} cannot be reached`) : error
  })
  const { hits } = await readFields(answer)
  if (!answer.ok) throw new FunctionProblem(502, `${title} answered ${answer.status}`)
  return { isConnected: true, hits: (Array.isArray(hits) ? hits : []).filter((one): one is Hit => v.is(hit, one)) }
})
