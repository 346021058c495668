import { useEffect, useReducer } from 'react'
import { filmId } from '~/modules/create/shortVideos/film/deviceFilms'
import {
  mostStored,
  onThumbnailForgotten,
  pruneThumbnailStore,
  readStoredThumbnail,
  writeStoredThumbnail,
} from '~/modules/create/shortVideos/film/thumbnailStore'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import { captureThumbnailFrame } from './captureThumbnailFrame'

/** For the page: an empty text stands for a film that gave no picture, which is not asked again until the next start. */
const pictures = new Map<string, string>()
const underWay = new Map<string, symbol>()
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
  return captureThumbnailFrame(address).finally(() => URL.revokeObjectURL(address))
}

async function fill(postId: string): Promise<void> {
  const turn = Symbol(postId)
  underWay.set(postId, turn)
  /** Another take may have come meanwhile, which is asked for anew. */
  const isStill = () => underWay.get(postId) === turn
  let picture = ''
  try {
    const stored = await readStoredThumbnail(postId)
    picture = stored?.dataUrl ?? (await capture(postId)) ?? ''
    if (picture && !stored && isStill()) {
      await writeStoredThumbnail({ id: postId, dataUrl: picture, updatedAt: Date.now() })
      await pruneThumbnailStore(mostStored)
    }
  } catch (error) {
    console.warn('[thumbnail-cache]', error)
  }
  if (!isStill()) return
  underWay.delete(postId)
  pictures.set(postId, picture)
  tell()
}

onThumbnailForgotten((postId) => {
  pictures.delete(postId)
  underWay.delete(postId)
  tell()
})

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
