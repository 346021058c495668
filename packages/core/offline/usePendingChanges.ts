import { useEffect, useState } from 'react'
import { onQueueChange, type QueueNews } from './queueChanges'
import { countQueued } from './replayQueues'

const confirmationLasts = 3000

/** How many changes of the person wait in this browser or were refused, and whether the last one has just been sent. */
export function usePendingChanges() {
  const [counts, setCounts] = useState({ pending: 0, refused: 0 })
  const [isSynced, setSynced] = useState(false)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const count = async (news: QueueNews) => {
      const next = await countQueued()
      setCounts(next)
      if (news !== 'sent' || next.pending > 0) return
      setSynced(true)
      clearTimeout(timer)
      timer = setTimeout(() => setSynced(false), confirmationLasts)
    }
    const follow = (news: QueueNews) => void count(news).catch(() => undefined)
    follow('other')
    const stop = onQueueChange(follow)
    return () => {
      stop()
      clearTimeout(timer)
    }
  }, [])
  return { ...counts, isSynced }
}
