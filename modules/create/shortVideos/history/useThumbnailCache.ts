import { useEffect, useReducer } from 'react'
import { filmId } from '~/modules/create/shortVideos/film/deviceFilms'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import { captureThumbnailFrame } from './captureThumbnailFrame'
import { mostStored, pruneThumbnailStore, readStoredThumbnail, writeStoredThumbnail } from './thumbnailStore'

/** For the page: an empty text stands for a film that gave no picture, which is not asked again until the next start. */
const pictures = new Map<string, string>()
const underWay = new Set<string>()
const watching = new Set<() => void>()
let isTelling = false

/** Many pictures that arrive together are drawn together. */
function tell(): void {
  if (isTelling) return
  isTelling = true
  requestAnimationFrame(() => {
    isTelling = false
    for (const draw of watching) draw()
  })
}

async function capture(postId: string): Promise<string | undefined> {
  const film = await keptRecordings.read(filmId(postId))
  if (!film) return undefined
  const address = URL.createObjectURL(film)
  const dataUrl = await captureThumbnailFrame(address).finally(() => URL.revokeObjectURL(address))
  if (!dataUrl) return undefined
  pictures.set(postId, dataUrl)
  await writeStoredThumbnail({ id: postId, dataUrl, updatedAt: Date.now() })
  await pruneThumbnailStore(mostStored)
  return dataUrl
}

async function fill(postId: string): Promise<void> {
  underWay.add(postId)
  try {
    const stored = await readStoredThumbnail(postId)
    pictures.set(postId, stored?.dataUrl ?? (await capture(postId)) ?? '')
  } catch (error) {
    console.warn('[thumbnail-cache]', error)
    if (!pictures.has(postId)) pictures.set(postId, '')
  } finally {
    underWay.delete(postId)
    tell()
  }
}

/** Pictures of films that lie on this device alone. */
export function useThumbnailCache() {
  const [, draw] = useReducer((count: number) => count + 1, 0)
  useEffect(() => {
    watching.add(draw)
    return () => void watching.delete(draw)
  }, [])
  return {
    getThumbnail: (postId: string): string | undefined => pictures.get(postId) || undefined,
    /** Begins to take those that are missing. */
    preloadThumbnails(postIds: string[]): void {
      for (const id of postIds) if (!pictures.has(id) && !underWay.has(id)) void fill(id)
    },
  }
}
