import { useEffect, useState } from 'react'

/** True for a moment after something has happened: long enough for one burst. */
export function useCelebration(at: number | undefined): boolean {
  const [celebrated, setCelebrated] = useState<number>()
  useEffect(() => {
    if (!at) return
    const timer = setTimeout(() => setCelebrated(at), 1000)
    return () => clearTimeout(timer)
  }, [at])
  return at !== undefined && at !== celebrated
}
