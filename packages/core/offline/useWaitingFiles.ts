import { useEffect, useState } from 'react'
import { onQueueChange } from './queueChanges'
import { queuedUploads } from './uploadQueue'

const none: ReadonlySet<string> = new Set()

/** The keys of the files that wait in this browser until they can be stored. */
export function useWaitingFiles(): ReadonlySet<string> {
  const [keys, setKeys] = useState(none)
  useEffect(() => {
    const read = async () => {
      const waiting = await queuedUploads()
      setKeys((before) => (before.size + waiting.length > 0 ? new Set(waiting.map(({ path }) => path)) : before))
    }
    const follow = () => void read().catch(() => undefined)
    follow()
    return onQueueChange(follow)
  }, [])
  return keys
}
