import { makePreviews } from '~/modules/files/services/previews/makePreviews'
import { store } from '~/packages/core/files/store'
import { backendClient } from '~/packages/db/backendClient'
import { readMediaFacts } from '~/shared/recording/mendRecording'

type Place = { id: string; workspaceId: string; userId: string }

/** Puts a film among the recordings. Done again with the same id it is still one. */
export async function keepFilm(
  { id, workspaceId, userId }: Place,
  film: File,
  onProgress?: (percent: number) => void,
): Promise<void> {
  const folder = `${userId}/social_recordings/${id}`
  const ending = /\.(\w{1,5})$/.exec(film.name)?.[1]?.toLowerCase() ?? (film.type === 'video/mp4' ? 'mp4' : 'webm')
  const storage_path = `${folder}/film.${ending}`
  const [facts, previews] = await Promise.all([
    readMediaFacts(film).catch(() => undefined),
    makePreviews(film).catch(() => null),
  ])
  await store(storage_path, film, 'recordings', onProgress)
  const poster = `${folder}/poster.webp`
  // A film does as well without a picture.
  const poster_url = previews?.thumb320
    ? await store(poster, previews.thumb320, 'recordings').then(
        () => poster,
        () => null,
      )
    : null
  const row = {
    id,
    workspace_id: workspaceId,
    title: film.name.replace(/\.\w{1,5}$/, ''),
    storage_path,
    poster_url,
    duration_seconds: facts?.seconds ?? null,
  }
  await backendClient.from('social_recordings').upsert(row, { ignoreDuplicates: true }).throwOnError()
}
