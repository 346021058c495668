import { uploads } from '~/modules/files/services/upload/uploads'
import type { UploadStep } from '~/modules/files/services/upload/uploadQueue'
import { changePost } from '~/modules/create/shortVideos/postsData'
import { backendClient } from '~/packages/db/backendClient'
import { lockOf } from '~/shared/recording/holdRecording'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import { filmId, forgetFilmsOf, isDeviceFilm, type DeviceFilm } from './deviceFilms'
import { endingOf } from './endingOf'
import {
  attachCloudMedia,
  filmBucket,
  probeVideoDuration,
  uploadContentThumbnail,
  uploadContentVideo,
} from './mediaStorage'
import { plainVideoOf, withPlainVideo } from './plainVideo'
import { writeFilm } from './writeFilm'

const readPost = async (id: string) =>
  (
    await backendClient
      .from('glinto_content_suggestions')
      .select('cloud_video_url, caption_data')
      .eq('id', id)
      .maybeSingle()
      .throwOnError()
  ).data

const savedAtOf = async (id: string) => (await keptRecordings.list()).find((kept) => kept.id === id)?.savedAt

async function storeFilm({ postId, userId }: DeviceFilm, onProgress?: (percent: number) => void): Promise<void> {
  const id = filmId(postId)
  const [savedAt, kept, post] = [await savedAtOf(id), await keptRecordings.read(id), await readPost(postId)]
  const plain = await keptRecordings.read(filmId(postId, 'plain'))
  // Another page was faster, or the post was deleted meanwhile.
  if (!kept) return
  if (!post) {
    await forgetFilmsOf(postId)
    return
  }
  // Without a connection it may have stayed as it was recorded, which not every browser plays.
  const film = /mp4|webm|quicktime/.test(kept.type) ? kept : (await writeFilm(kept)).blob
  // First the one without captions: without it nobody could change them any more.
  const beside = plain && (await uploadContentVideo(plain, userId, postId, undefined, 'plain'))
  if (beside && !beside.success) throw new Error(beside.error)
  const plainBefore = plainVideoOf(post.caption_data)
  // Colleagues may know the place of the film. It closes to them before one lies there without its bleeps.
  if (!beside && plainBefore) await changePost(postId, { caption_data: withPlainVideo(post.caption_data) })
  const stored = await uploadContentVideo(film, userId, postId, onProgress)
  if (!stored.success) throw new Error(stored.error)
  const picture = await uploadContentThumbnail(film, userId, postId)
  const facts = { durationSeconds: await probeVideoDuration(film), fileSizeBytes: film.size }
  // The person may have changed the captions while the film went up.
  const captions = (await readPost(postId))?.caption_data ?? null
  const plainNow = beside?.path
  const captionData = plainVideoOf(captions) === plainNow ? undefined : withPlainVideo(captions, plainNow)
  const isAttached = await attachCloudMedia(postId, stored.path, picture, { ...facts, captionData })
  const files = backendClient.storage.from(filmBucket)
  if (!isAttached) {
    if (await readPost(postId)) throw new Error('The post could not be saved')
    await files.remove([stored.path, ...(picture ? [picture] : [])])
    await forgetFilmsOf(postId)
    return
  }
  const left = [post.cloud_video_url, plainBefore].filter((path) => path && path !== stored.path && path !== plainNow)
  if (left.length > 0) await files.remove(left.flatMap((path) => path ?? []))
  // Somebody may have cut it since: then that one follows.
  if ((await savedAtOf(id)) !== savedAt) return
  await keptRecordings.forget(id)
  await keptRecordings.forget(filmId(postId, 'plain'))
}

const step =
  (about: DeviceFilm): UploadStep =>
  async (_, __, onProgress) => {
    const work = () => storeFilm(about, onProgress)
    await (navigator.locks ? navigator.locks.request(lockOf(filmId(about.postId)), work) : work())
    underWay.delete(about.postId)
    return 'done'
  }

const underWay = new Map<string, number>()

/**
 * Sends the films that this browser still holds to the storage. They join the uploads of the page, which show how far they are, and
 * wait for a connection.
 */
export async function storeFilms(userId: string, workspaceId: string): Promise<void> {
  for (const { id, about, savedAt } of await keptRecordings.list<object>()) {
    if (!isDeviceFilm(about) || about.kind !== 'film' || about.userId !== userId) continue
    if (underWay.get(about.postId) === savedAt) continue
    // oxlint-disable-next-line no-await-in-loop -- one after the other, as they may be large
    const film = await keptRecordings.read(id)
    if (!film) continue
    underWay.set(about.postId, savedAt)
    const file = new File([film], `${about.headline}.${endingOf(film.type)}`, { type: film.type })
    const lists = ['glinto-posts', 'glinto-device-films']
    uploads.add([{ file }], { workspaceId, userId, folderId: null, step: step(about), lists })
  }
}

/** Stores the film of a post at once, for whoever cannot go on without it. */
export async function storeFilmNow(postId: string): Promise<void> {
  const kept = (await keptRecordings.list<object>()).find(({ id }) => id === filmId(postId))
  if (kept && isDeviceFilm(kept.about)) await storeFilm(kept.about)
}
