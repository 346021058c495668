import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { localText } from '~/packages/db/textStore'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { classes } from '~/shared/ui/classes'

const heightKey = 'zorvex:banner_height'
/** So many seconds after the last answer every banner that there is stands in its place. */
const settledAfter = 3

/**
 * What everybody should read, above the page. The room that it took last time is kept free until it is there; what
 * nobody expected stands below the page, so that nothing is pushed down.
 */
export function Banners() {
  const workspaceId = useWorkspaceId()
  const box = useRef<HTMLDivElement>(null)
  const [expected] = useState(() => Number(localText.get(heightKey)) || 0)
  const [isSettled, setSettled] = useState(false)
  const queryClient = useQueryClient()
  useEffect(() => {
    if (!box.current) return undefined
    let wasShown = false
    const sizes = new ResizeObserver(([entry]) => {
      const height = entry?.contentRect.height ?? 0
      if (height > 0) localText.set(heightKey, String(height))
      // The last one has been closed, and nothing takes its place.
      else if (wasShown) {
        localText.remove(heightKey)
        setSettled(true)
      }
      wasShown = height > 0
    })
    sizes.observe(box.current)
    return () => sizes.disconnect()
  }, [])
  useEffect(() => {
    if (isSettled) return undefined
    let quietFor = 0
    // To hear of every request would draw this again and again while the page opens.
    const timer = setInterval(() => {
      quietFor = queryClient.isFetching() > 0 ? 0 : quietFor + 1
      if (quietFor < settledAfter) return
      setSettled(true)
      if (!box.current?.offsetHeight) localText.remove(heightKey)
    }, 1000)
    return () => clearInterval(timer)
  }, [isSettled, queryClient])
  return (
    <div
      style={{ minHeight: isSettled ? undefined : expected }}
      className={classes('shrink-0', !expected && 'order-last')}
    >
      <div ref={box}>
        <FeatureParts place="banner" recordId={workspaceId} isQuiet />
      </div>
    </div>
  )
}
