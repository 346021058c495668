import type { QueryClient } from '@tanstack/react-query'
import type { TimeRange } from '~/modules/create/shortVideos/film/cuts'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { readCaptionData } from './captionData'
import { cutCaptions } from './captionEdits'
import { keepCaptions } from './keepCaptions'

/** Moves the saved captions of a post along with what is cut out of its film. Gives back what undoes it. */
export async function cutSavedCaptions(
  queryClient: QueryClient,
  { id, caption_data }: Pick<ContentSuggestion, 'id' | 'caption_data'>,
  removed: TimeRange[],
): Promise<() => Promise<void>> {
  const data = readCaptionData(caption_data)
  if (!data) return () => Promise.resolve()
  await keepCaptions(queryClient, id, { ...cutCaptions(data, removed), isBurnt: false })
  return () => keepCaptions(queryClient, id, { ...data, isBurnt: false })
}
