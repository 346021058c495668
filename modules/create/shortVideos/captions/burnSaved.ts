import type { QueryClient } from '@tanstack/react-query'
import type { PostFilm } from '~/modules/create/shortVideos/film/useFilm'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { readMediaFacts } from '~/shared/recording/mendRecording'
import { burnCaptions } from './burning/burnCaptions'
import { fitsFilm, readCaptionData } from './captionData'
import { keepCaptions } from './keepCaptions'

type Post = Pick<ContentSuggestion, 'id' | 'caption_data'>

/**
 * Makes the saved captions of a post part of its film, unless they are already. Answers the film as others may have it; it throws
 * where that fails, as the film without them may show what somebody has hidden.
 */
export async function burnSaved(
  queryClient: QueryClient,
  post: Post,
  film: PostFilm,
  onProgress: (ratio: number) => void,
): Promise<Blob | undefined> {
  const data = readCaptionData(post.caption_data)
  if (!data || (data.isBurnt && film.showsCaptions)) return film.read()
  const plain = await film.readPlain()
  const seconds = plain && (await readMediaFacts(plain))?.seconds
  // Captions of a film that was replaced without a connection.
  if (!plain || (seconds && !fitsFilm(data, seconds))) return film.read()
  const { words, style, ...more } = data
  const burnt = await burnCaptions(plain, words, style, onProgress, more)
  await film.keepBurnt(burnt, plain)
  await keepCaptions(queryClient, post.id, { ...data, isBurnt: true })
  return burnt
}
