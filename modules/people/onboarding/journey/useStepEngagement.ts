import { useCallback, useEffect, useEffectEvent, useRef } from 'react'

const tick = 15

type Engagement = { seconds: number; seen?: number }

/**
 * Counts the seconds that somebody spends on a step, and how much of its film or text they have seen, in percent. Both are told
 * every quarter of a minute and at its end.
 */
export function useStepEngagement(
  stepId: string | undefined,
  onTime: (stepId: string, engagement: Engagement) => void,
) {
  const tell = useEffectEvent(onTime)
  const seen = useRef<number>(undefined)
  useEffect(() => {
    if (!stepId) return
    let since = Date.now()
    const report = () => {
      const seconds = Math.round((Date.now() - since) / 1000)
      since = Date.now()
      if (seconds > 0 || seen.current !== undefined) tell(stepId, { seconds, seen: seen.current })
    }
    const timer = setInterval(report, tick * 1000)
    return () => {
      clearInterval(timer)
      report()
      seen.current = undefined
    }
  }, [stepId])
  return useCallback((percent: number) => {
    seen.current = Math.max(seen.current ?? 0, Math.min(100, Math.round(percent)))
  }, [])
}
