import * as v from 'valibot'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const wish = v.object({
  query: v.optional(v.pipe(v.string(), v.trim(), v.maxLength(200)), ''),
  type: v.optional(v.picklist(['photos', 'videos']), 'photos'),
  page: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(1000)), 1),
  per_page: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(80)), 30),
  orientation: v.optional(v.picklist(['landscape', 'portrait', 'square'])),
  /** Of photos only. */
  color: v.optional(v.pipe(v.string(), v.regex(/^[a-z]{3,9}$/))),
  size: v.optional(v.picklist(['large', 'medium', 'small'])),
})

const title = 'Pexels'
const listOf = <Item>(value: unknown): Item[] => (Array.isArray(value) ? value : [])

type Photo = {
  id: number
  width: number
  height: number
  alt: string
  photographer: string
  src: { large2x?: string; large: string; medium?: string }
}
type Film = {
  id: number
  width: number
  height: number
  /** In seconds. */
  duration: number
  image: string
  /** Its page at the provider. */
  url?: string
  user?: { name: string }
  video_files: { quality: string | null; file_type?: string; width?: number; height?: number; link?: string }[]
}

const foundIn = (answer: { photos?: unknown; videos?: unknown }) => ({
  photos: listOf<Photo>(answer.photos),
  videos: listOf<Film>(answer.videos),
})

/** Finds stock photos and films; without words those that the provider recommends. Its key never leaves the server. */
export async function searchPexels({ request, userId }: FunctionCall, only?: 'videos') {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { type: asked, query, page, per_page, ...filters } = await readBody(request, wish)
  const type = only ?? asked
  const key = process.env.PEXELS_KEY
  if (!key) return { isConnected: false, ...foundIn({}), total_results: 0 }
  const search = new URLSearchParams({ page: String(page), per_page: String(per_page) })
  if (query) search.set('query', query)
  // What it recommends cannot be narrowed.
  if (query) for (const [name, value] of Object.entries(filters)) search.set(name, value)
  const place = type === 'photos' ? 'v1' : 'videos'
  const recommended = type === 'photos' ? 'curated' : 'popular'
  const url = `https://api.pexels.com/${place}/${query ? 'search' : recommended}?${search}`
  const answer = await sendOutside({ title }, { url, headers: { authorization: key } }).catch((error: unknown) => {
    throw error instanceof ConnectionProblem ? new FunctionProblem(502, `${title} cannot be reached`) : error
  })
  const found = await readFields(answer)
  if (!answer.ok) {
    const isRefused = answer.status === 401 || answer.status === 403
    throw new FunctionProblem(
      502,
      isRefused ? `${title} does not accept the key of this server` : `${title} answered ${answer.status}`,
    )
  }
  return { isConnected: true, ...foundIn(found), total_results: Number(found.total_results ?? 0), page }
}
