import type { RealtimeChannel } from '@supabase/realtime-js'
import { readGuest } from './guest'

export type News = { event: string; payload: unknown }

type Listener = {
  onNews?: (news: News) => void
  /** How many browsers are there. */
  onPeople?: (count: number) => void
  /** Whether the line stands. */
  onLine?: (isOpen: boolean) => void
}

type Room = { listeners: Set<Listener>; opening: Promise<RealtimeChannel>; joined: Promise<RealtimeChannel> }

const rooms = new Map<string, Room>()

/** Somebody else on the page may want the room in a moment. */
const untilLeft = 1000

function openRoom(name: string): Room {
  const listeners = new Set<Listener>()
  const opening = import('~/packages/core/identity/visitorChannel').then((file) =>
    file.visitorChannel(name, readGuest().id),
  )
  const joined = opening.then(
    (channel) =>
      new Promise<RealtimeChannel>((resolve) => {
        channel
          .on('presence', { event: 'sync' }, () => {
            const count = Object.keys(channel.presenceState()).length
            for (const { onPeople } of listeners) onPeople?.(count)
          })
          .on('broadcast', { event: '*' }, ({ event, payload }: News) => {
            for (const { onNews } of listeners) onNews?.({ event, payload })
          })
          .subscribe((status) => {
            const isOpen = status === 'SUBSCRIBED'
            if (isOpen && name.startsWith('presence:')) void channel.track({ online_at: new Date().toISOString() })
            for (const { onLine } of listeners) onLine?.(isOpen)
            if (isOpen) resolve(channel)
          })
      }),
  )
  joined.catch((error: unknown) => console.warn('Others are not heard', error))
  return { listeners, opening, joined }
}

function enter(name: string): Room {
  const room = rooms.get(name) ?? openRoom(name)
  rooms.set(name, room)
  return room
}

function leave(name: string, room: Room): void {
  setTimeout(() => {
    if (room.listeners.size > 0 || rooms.get(name) !== room) return
    rooms.delete(name)
    room.opening.then(
      (channel) => void channel.unsubscribe(),
      () => undefined,
    )
  }, untilLeft)
}

/** Listens in a channel until the answer is called. All who do so on one page share it. */
export function joinRoom(name: string, listener: Listener): () => void {
  const room = enter(name)
  room.listeners.add(listener)
  return () => {
    room.listeners.delete(listener)
    leave(name, room)
  }
}

/** Says something to the others in a channel, also where nobody on this page listens there. */
export async function sayInRoom(name: string, event: string, payload: object): Promise<void> {
  const silent = {}
  const leaveAgain = joinRoom(name, silent)
  try {
    const channel = await enter(name).joined
    await channel.send({ type: 'broadcast', event, payload })
  } finally {
    leaveAgain()
  }
}
