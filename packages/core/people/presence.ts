import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'

type Listener = (userIds: Set<string>) => void
type Room = { close: () => void; present: Set<string>; listeners: Set<Listener> }

/** One channel for each place, however many parts of the page watch it. */
const rooms = new Map<string, Room>()

function openRoom(key: string, userId: string): Room {
  const room: Room = { close: () => undefined, present: new Set(), listeners: new Set() }
  room.close = whenRealtime(() => {
    const channel = backendClient.channel(`presence:${getCurrentWorkspaceId()}:${key}`, {
      config: { private: true, presence: { key: userId } },
    })
    const update = () => {
      room.present = new Set(Object.keys(channel.presenceState()))
      room.listeners.forEach((listener) => listener(new Set(room.present)))
    }
    channel.on('presence', { event: 'sync' }, update).subscribe((status) => {
      const entry = { user_id: userId, online_at: new Date().toISOString(), status: 'online' }
      if (status === 'SUBSCRIBED') void channel.track(entry)
    })
    return () => void backendClient.removeChannel(channel)
  })
  return room
}

/** Shows a person as present somewhere and tells who else is, until they are released. */
export function subscribePresence(key: string, userId: string, listener: Listener): { release: () => void } {
  const room = rooms.get(key) ?? openRoom(key, userId)
  rooms.set(key, room)
  room.listeners.add(listener)
  listener(new Set(room.present))
  return {
    release() {
      room.listeners.delete(listener)
      if (room.listeners.size > 0 || rooms.get(key) !== room) return
      rooms.delete(key)
      room.close()
    },
  }
}
