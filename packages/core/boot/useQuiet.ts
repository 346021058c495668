import { useEffect, useState } from 'react'

/** In milliseconds. */
const untilQuiet = 8000

/** True once the first page has long stood: for work that nobody waits for. */
export function useQuiet(): boolean {
  const [isQuiet, setQuiet] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setQuiet(true), untilQuiet)
    return () => clearTimeout(timer)
  }, [])
  return isQuiet
}
