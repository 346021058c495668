import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'

export type ActivityKind = 'typing' | 'recording-audio' | 'recording-video' | 'viewing-thread'
export type Activity = { user_id: string; display_name: string; kind: ActivityKind; thread_id?: string }

type Own = { kind: ActivityKind; thread_id?: string }
type Listener = (activities: Activity[]) => void
type Room = {
  close: () => void
  send: (event: 'activity' | 'activity-stop', own: Own) => void
  active: Map<string, Activity & { timer: ReturnType<typeof setTimeout> }>
  listeners: Set<Listener>
}

/** Told every three seconds while it lasts, and forgotten after six. */
export const repeatEvery = 3000
const forgottenAfter = 6000

const rooms = new Map<string, Room>()
const keyOf = ({ user_id, kind, thread_id = '' }: Omit<Activity, 'display_name'>) => `${user_id}:${kind}:${thread_id}`

function openRoom(channelId: string, self: { id: string; name: string }): Room {
  const active: Room['active'] = new Map()
  const room: Room = { close: () => undefined, send: () => undefined, active, listeners: new Set() }
  const tell = () => room.listeners.forEach((listener) => listener([...active.values()]))
  const forget = (key: string) => {
    clearTimeout(active.get(key)?.timer)
    if (active.delete(key)) tell()
  }
  room.close = whenRealtime(() => {
    const channel = backendClient.channel(`ephemeral:${channelId}`, { config: { private: true } })
    channel
      .on<Partial<Activity>>('broadcast', { event: 'activity' }, ({ payload }) => {
        const { user_id, display_name = 'User', kind = 'typing', thread_id } = payload
        if (!user_id || user_id === self.id) return
        const key = keyOf({ user_id, kind, thread_id })
        clearTimeout(active.get(key)?.timer)
        active.set(key, {
          user_id,
          display_name,
          kind,
          thread_id,
          timer: setTimeout(() => forget(key), forgottenAfter),
        })
        tell()
      })
      .on<Partial<Activity>>('broadcast', { event: 'activity-stop' }, ({ payload }) => {
        const { user_id, kind = 'typing', thread_id } = payload
        if (user_id) forget(keyOf({ user_id, kind, thread_id }))
      })
      .subscribe((status) => {
        if (status !== 'SUBSCRIBED') return
        room.send = (event, own) => {
          const payload = { ...own, user_id: self.id, display_name: self.name, timestamp: Date.now() }
          void channel.send({ type: 'broadcast', event, payload })
        }
      })
    return () => {
      active.forEach(({ timer }) => clearTimeout(timer))
      void backendClient.removeChannel(channel)
    }
  })
  return room
}

/** Tells a conversation, while something lasts, that the person records a film for it, on whatever page they are. */
export async function tellWhileFilming(
  place: { channelId: string; threadId?: string },
  self: { id: string; name: string },
  filming: () => Promise<void>,
): Promise<void> {
  const own = { kind: 'recording-video', thread_id: place.threadId } as const
  const room = joinActivity(place.channelId, self, () => undefined)
  room.start(own)
  const timer = setInterval(() => room.start(own), repeatEvery)
  try {
    await filming()
  } finally {
    clearInterval(timer)
    room.stop(own)
    room.leave()
  }
}

/** Hears what others do in a channel just now, over one connection for all parts of the page. */
export function joinActivity(channelId: string, self: { id: string; name: string }, listener: Listener) {
  const key = `${getCurrentWorkspaceId()}:${channelId}`
  const room = rooms.get(key) ?? openRoom(channelId, self)
  rooms.set(key, room)
  room.listeners.add(listener)
  listener([...room.active.values()])
  return {
    start: (own: Own) => room.send('activity', own),
    stop: (own: Own) => room.send('activity-stop', own),
    leave: () => {
      room.listeners.delete(listener)
      if (room.listeners.size > 0 || rooms.get(key) !== room) return
      rooms.delete(key)
      room.close()
    },
  }
}
