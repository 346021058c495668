import { useEffect, useState } from 'react'
import { useLocation, useNavigation } from 'react-router'

/** Milliseconds after the change, and how far the bar then is; at the last one it disappears. */
const steps = [
  [50, 20],
  [200, 50],
  [600, 70],
  [800, 100],
  [1100, 0],
] as const

/** Answers every click that leads to another page at once. It waits at 70 % while the code of the page is on its way. */
export function NavigationProgressBar() {
  const { pathname } = useLocation()
  const next = useNavigation().location?.pathname ?? pathname
  const [run, setRun] = useState({ page: next, count: 0 })
  if (run.page !== next) setRun({ page: next, count: run.count + 1 })
  // What changes within a page, as a filter does, shows for itself.
  if (run.count === 0) return null
  return <Run key={run.count} isWaiting={next !== pathname} />
}

function Run({ isWaiting }: { isWaiting: boolean }) {
  const [reached, setReached] = useState(0)
  const [isOver, setOver] = useState(false)
  useEffect(() => {
    const timers = steps.map(([after, width]) =>
      setTimeout(() => (width === 0 ? setOver(true) : setReached(width)), after),
    )
    return () => timers.forEach(clearTimeout)
  }, [])
  if (isOver && !isWaiting) return null
  const width = isWaiting ? Math.min(reached, 70) : reached
  return (
    <div
      aria-hidden
      style={{ width: `${width}%`, transitionDuration: width < 100 ? '400ms' : '200ms' }}
      className="pointer-events-none fixed start-0 top-[var(--inset-top,0px)] z-progress h-0.5 bg-primary transition-[width] ease-out"
    />
  )
}
