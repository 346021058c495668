import { useEffect, useState } from 'react'
import { onQueueChange } from './queueChanges'
import type { QueuedWrite } from './queuedWrite'
import { queuedWrites } from './writeQueue'

/** The person's own writes to a table that still wait to be sent. */
export function useQueuedWrites(resource: string): QueuedWrite[] {
  const [writes, setWrites] = useState<QueuedWrite[]>([])
  useEffect(() => {
    const read = async () => {
      const waiting = (await queuedWrites()).filter((write) => write.resource === resource && !write.deadLetter)
      setWrites((before) => (before.length + waiting.length > 0 ? waiting : before))
    }
    const follow = () => void read().catch(() => undefined)
    follow()
    return onQueueChange(follow)
  }, [resource])
  return writes
}
