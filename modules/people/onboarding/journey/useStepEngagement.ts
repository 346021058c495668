import { useEffect, useEffectEvent } from 'react'

const tick = 15

/** Counts the seconds that somebody spends on a step, and tells them every quarter of a minute and at its end. */
export function useStepEngagement(stepId: string | undefined, onTime: (stepId: string, seconds: number) => void) {
  const tell = useEffectEvent(onTime)
  useEffect(() => {
    if (!stepId) return
    let since = Date.now()
    const report = () => {
      const seconds = Math.round((Date.now() - since) / 1000)
      since = Date.now()
      if (seconds > 0) tell(stepId, seconds)
    }
    const timer = setInterval(report, tick * 1000)
    return () => {
      clearInterval(timer)
      report()
    }
  }, [stepId])
}
