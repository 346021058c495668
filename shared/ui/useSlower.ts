import { useEffect, useRef, useState } from 'react'

/** A value that follows another one at most every so many milliseconds, for what takes long to draw. The last one always comes. */
export function useSlower<Value>(value: Value, pause: number): Value {
  const [shown, setShown] = useState(value)
  const changedAt = useRef(0)
  useEffect(() => {
    const show = () => {
      changedAt.current = Date.now()
      setShown(() => value)
    }
    const timer = setTimeout(show, Math.max(0, changedAt.current + pause - Date.now()))
    return () => clearTimeout(timer)
  }, [value, pause])
  return shown
}
