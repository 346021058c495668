import { useEffect, useState } from 'react'
import { joinRoom } from './rooms'

/** How many browsers look at something just now, this one among them. */
export function usePresenceViewerCount(id: string): number {
  const [people, setPeople] = useState({ id, count: 0 })
  useEffect(
    () => (id ? joinRoom(`presence:${id}`, { onPeople: (count) => setPeople({ id, count }) }) : undefined),
    [id],
  )
  return id && people.id === id ? people.count : 0
}
