import { queryOptions } from '@tanstack/react-query'
import { readGuest } from '~/modules/events/services/guest'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { type EventPhoto, type OpenedEvent, photosAtOnce } from '~/packages/core/events/socialEvents'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { photoInAddress } from './photoInAddress'
import { halfDay, keepAddresses, type ShownEvent } from './shownEvent'

const show = <Answer>(access: LinkAccess, more: object = {}) =>
  callAsVisitor<Answer>('/functions/v1/show-event', { ...access, guest: readGuest().key, ...more })

export const eventQuery = (access: LinkAccess) =>
  queryOptions({
    queryKey: ['event', access.link.toUpperCase()],
    queryFn: async ({ client, queryKey }): Promise<ShownEvent> => {
      const photo = photoInAddress()
      const opened = await show<OpenedEvent>(access, photo ? { photo } : {})
      const before = client.getQueryData<ShownEvent>(queryKey)
      const now = Date.now()
      const photos = keepAddresses(opened.photos, before, now)
      const isFresh = !before || now - before.readAt > halfDay
      return {
        ...opened,
        photos,
        hasMore: opened.photos.length === photosAtOnce,
        readAt: isFresh ? now : before.readAt,
      }
    },
    refetchInterval: halfDay,
  })

/** The photos behind the last one that is there. */
export async function readBehind(access: LinkAccess, photos: EventPhoto[]): Promise<EventPhoto[]> {
  const last = photos.at(-1)
  if (!last) return []
  const { created_at, id } = last
  return (await show<Pick<OpenedEvent, 'photos'>>(access, { behind: { created_at, id } })).photos
}

type Said =
  | { kind: 'guestbook' | 'question' | 'testimonial'; text: string; name: string }
  | { kind: 'vote'; entry_id: string; choice: number }
  | { kind: 'guest'; name: string; email: string }

/** Adds what a guest says or chooses. With the same id it is added once. Answers whether the host looks at it first. */
export const addEntry = (
  { link }: Pick<LinkAccess, 'link'>,
  id: string,
  said: Said,
): Promise<{ is_waiting: boolean }> =>
  callAsVisitor(`/functions/v1/event-guest?${new URLSearchParams({ link })}`, { id, guest: readGuest().key, ...said })
