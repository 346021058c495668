import { plainVideoOf, withPlainVideo } from '~/modules/create/shortVideos/film/plainVideo'
import { changePost, postQuery } from '~/modules/create/shortVideos/postsData'
import type { QueryClient } from '@tanstack/react-query'
import { storedCaptions, type CaptionData } from './captionData'

/** Saves the captions of a post. Where its film without them lies may have changed since they were opened. */
export async function keepCaptions(queryClient: QueryClient, postId: string, data: CaptionData): Promise<void> {
  const post = await queryClient.fetchQuery({ ...postQuery(postId), staleTime: 0 })
  const plainVideo = plainVideoOf(post?.caption_data ?? null)
  await changePost(postId, { caption_data: withPlainVideo(storedCaptions(data), plainVideo) })
  await queryClient.invalidateQueries({ queryKey: ['glinto-posts'] })
}
