import { filmIdOf } from '~/shared/builder/films'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { AddedVideo } from '~/shared/drawing/panels/editorAdapter'
import { youtubeAddress, youtubeStill } from '~/shared/drawing/panels/youtube'

/** All that an element holds of its film: nothing of the one before it stays. */
export const filmFields = (
  url: string,
  { youtubeVideoId, title, thumbnailUrl, ...film }: AddedVideo,
): ElementPatch => ({
  name: title || 'Video',
  youtubeVideoId,
  videoSrc: youtubeVideoId ? undefined : url,
  videoStorageKey: youtubeVideoId ? undefined : film.storageKey,
  videoThumbnail: thumbnailUrl ?? (youtubeVideoId && youtubeStill(youtubeVideoId)),
  thumbnailStorageKey: film.thumbnailStorageKey,
  videoDuration: film.duration,
})

/** The film of an element in a form that lasts: addresses of stored files end. */
export const filmOf = ({ youtubeVideoId, videoStorageKey, videoSrc }: CanvasElement): string | undefined =>
  youtubeVideoId ? youtubeAddress(youtubeVideoId) : (videoStorageKey ?? videoSrc)

/** A film by its address, whether it is a file or plays elsewhere. */
export const filmAt = (address: string): { url: string; youtubeVideoId?: string } => {
  const youtubeVideoId = filmIdOf(address)
  return youtubeVideoId ? { url: '', youtubeVideoId } : { url: address }
}
