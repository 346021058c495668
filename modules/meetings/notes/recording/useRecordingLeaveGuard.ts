import { useEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'

type Guarded = { isGuard?: boolean } | null

/** A copy of the present entry of the history, so that one step back stays on the page. */
const pushCopy = () => history.pushState({ ...(history.state as object), isGuard: true }, '', location.href)

/**
 * Holds a step back while something is recorded, until the person has said what they want. Links within the application go on working:
 * the recording outlives the page.
 */
export function useRecordingLeaveGuard(isRecording: boolean) {
  const [state, setState] = useState<'unblocked' | 'blocked'>('unblocked')
  const isLeaving = useRef(false)
  const { key } = useLocation()
  useEffect(() => {
    if (isRecording && !(history.state as Guarded)?.isGuard && !isLeaving.current) pushCopy()
    isLeaving.current = false
  }, [isRecording, key])
  useEffect(() => {
    if (!isRecording) return
    const hold = () => {
      if (isLeaving.current || (history.state as Guarded)?.isGuard) return
      pushCopy()
      setState('blocked')
    }
    window.addEventListener('popstate', hold)
    return () => {
      window.removeEventListener('popstate', hold)
      setState('unblocked')
    }
  }, [isRecording])
  return {
    state,
    reset: () => setState('unblocked'),
    /** Goes where the step back would have led. */
    proceed() {
      setState('unblocked')
      isLeaving.current = true
      history.go(-2)
    },
  }
}
