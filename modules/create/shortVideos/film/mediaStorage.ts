import { extractVideoFrame } from '~/modules/files/services/previews/videoFrame'
import { store, type OnProgress } from '~/packages/core/files/store'
import { signedUrlsOf } from '~/packages/core/files/signedUrls'
import { errorMessageOf } from '~/packages/db/backendError'
import type { Json } from '~/packages/db/database.types'
import { changePost } from '~/modules/create/shortVideos/postsData'
import { readMediaFacts } from '~/shared/recording/mendRecording'
import { endingOf } from './endingOf'

/** Private, each person's own. Colleagues read the films of posts that they were sent. */
export const filmBucket = 'content-media'

const folderOf = (userId: string, contentId: string) => `${userId}/${contentId}`

type UploadResult = { success: true; path: string } | { success: false; error: string }

/**
 * Stores the film of a post in the place of its former one, or beside it the one without captions. Addresses end, so posts keep the
 * path.
 */
export async function uploadContentVideo(
  video: Blob,
  userId: string,
  contentId: string,
  onProgress?: OnProgress,
  name: 'video' | 'plain' = 'video',
): Promise<UploadResult> {
  const path = `${folderOf(userId, contentId)}/${name}.${endingOf(video.type)}`
  try {
    await store(path, video, filmBucket, onProgress, { replaces: true })
    return { success: true, path }
  } catch (error) {
    console.warn('[mediaStorage]', error)
    return { success: false, error: errorMessageOf(error, 'Upload failed') }
  }
}

/** Stores a picture out of the film; null where there is none. */
export async function uploadContentThumbnail(video: Blob, userId: string, contentId: string): Promise<string | null> {
  const picture = await captureVideoThumbnail(video)
  if (!picture) return null
  const path = `${folderOf(userId, contentId)}/thumbnail.jpg`
  return store(path, picture, filmBucket, undefined, { replaces: true }).then(
    () => path,
    (error: unknown) => {
      console.warn('[mediaStorage]', error)
      return null
    },
  )
}

/** An address for a stored film, for as long as the browser remembers it. */
export const getContentSignedUrl = async (path: string): Promise<string | null> =>
  (await signedUrlsOf([path], filmBucket)).urls[path] ?? null

type Media = { durationSeconds?: number | null; fileSizeBytes?: number; captionData?: Json }

/** Notes at a post where its film lies. */
export async function attachCloudMedia(
  contentId: string,
  videoPath: string,
  thumbnailPath: string | null,
  { durationSeconds, fileSizeBytes, captionData }: Media = {},
): Promise<boolean> {
  try {
    await changePost(contentId, {
      cloud_video_url: videoPath,
      ...(thumbnailPath && { cloud_thumbnail_url: thumbnailPath }),
      ...(durationSeconds && { video_duration_seconds: durationSeconds }),
      ...(fileSizeBytes && { file_size_bytes: fileSizeBytes }),
      ...(captionData !== undefined && { caption_data: captionData }),
    })
    return true
  } catch (error) {
    console.warn('[mediaStorage]', error)
    return false
  }
}

/** In whole seconds. Also of recordings that don't tell their length. */
export async function probeVideoDuration(video: Blob): Promise<number | null> {
  const seconds = (await readMediaFacts(video))?.seconds
  return seconds && Number.isFinite(seconds) ? Math.round(seconds) : null
}

/** A picture of the first second; of shorter films after a quarter. */
export async function captureVideoThumbnail(video: Blob): Promise<Blob | null> {
  const seconds = (await readMediaFacts(video))?.seconds ?? 0
  const canvas = await extractVideoFrame(
    new File([video], 'film', { type: video.type }),
    seconds > 0 ? Math.min(1 / seconds, 0.25) : 0,
  )
  return canvas && new Promise((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.85))
}
