import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

/** Where the film without captions lies, while the stored one shows them. */
export const plainVideoOf = (captionData: Json): string | undefined =>
  jsonText(jsonObject(captionData).plainVideo) || undefined

/** The captions of a post with another such place, or with none. */
export function withPlainVideo(captionData: Json, plainVideo?: string): Json {
  const { plainVideo: _, ...others } = jsonObject(captionData)
  const next = { ...others, ...(plainVideo && { plainVideo }) }
  return Object.keys(next).length > 0 ? next : null
}

/** What remains of captions once another film takes the place of theirs. */
export const withoutCaptions = (captionData: Json): Json => withPlainVideo(null, plainVideoOf(captionData))
