import type { News } from '~/modules/events/services/rooms'
import type { EventBoard, EventPhoto, OpenedEvent } from '~/packages/core/events/socialEvents'

/** What a page knows of an event: the newest photos, and whether there are more behind them. */
export type ShownEvent = OpenedEvent & {
  hasMore: boolean
  readAt: number
  /** When somebody added their first photo while the page was open. */
  celebratedAt?: number
}

/** Addresses of files end after a day. Until then a picture keeps its own, so that no page loads it twice. */
export const halfDay = 12 * 3_600_000

export function keepAddresses(next: EventPhoto[], before: ShownEvent | undefined, now: number): EventPhoto[] {
  if (!before || now - before.readAt > halfDay) return next
  const known = new Map(before.photos.map((photo) => [photo.id, photo]))
  return next.map((photo) => {
    const { url, small_url } = known.get(photo.id) ?? photo
    return { ...photo, url, small_url }
  })
}

const newestFirst = (a: EventPhoto, b: EventPhoto) =>
  b.created_at.localeCompare(a.created_at) || b.id.localeCompare(a.id)

type PhotoNews = { photos: EventPhoto[]; gone: string[]; is_first?: boolean }

/** What the server says in the room of an event. Undefined once there is no such event any more. */
export function withNews(shown: ShownEvent, { event, payload }: News): ShownEvent | undefined {
  if (event === 'board') {
    const { board } = payload as { board: EventBoard | null }
    return board ? { ...shown, board } : undefined
  }
  if (event !== 'photos') return shown
  const { photos, gone, is_first } = payload as PhotoNews
  const isChanged = new Set([...gone, ...photos.map(({ id }) => id)])
  const last = shown.photos.at(-1)
  // Those behind the last one come in their turn.
  const added = photos.filter((photo) => !shown.hasMore || !last || newestFirst(photo, last) <= 0)
  const kept = shown.photos.filter(({ id }) => !isChanged.has(id))
  return {
    ...shown,
    photos: [...kept, ...keepAddresses(added, shown, Date.now())].sort(newestFirst),
    celebratedAt: is_first ? Date.now() : shown.celebratedAt,
  }
}
