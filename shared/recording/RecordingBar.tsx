import { useEffect, useState } from 'react'
import type { Filming } from './filming'
import { RecordingBarFrame } from './RecordingBarFrame'

/** Floats over the page while the screen is filmed; the page can be used and shown meanwhile. */
export function RecordingBar({ pause, resume, stop }: Filming) {
  const [isPaused, setPaused] = useState(false)
  const [elapsed, setElapsed] = useState(0)
  useEffect(() => {
    if (isPaused) return
    let before = performance.now()
    const timer = setInterval(() => {
      const now = performance.now()
      const passed = now - before
      before = now
      setElapsed((sum) => sum + passed)
    }, 250)
    return () => clearInterval(timer)
  }, [isPaused])
  const turn = () => {
    if (isPaused) resume()
    else pause()
    setPaused(!isPaused)
  }
  return <RecordingBarFrame isPaused={isPaused} elapsed={elapsed} onTurn={turn} onStop={stop} />
}
