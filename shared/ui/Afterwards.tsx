import { type ReactNode, useEffect, useState } from 'react'

let isPageDrawn = false

/** Comes right after the first page is on screen, which slow phones show sooner without it. It needs room of its own there. */
export function Afterwards({ children }: { children: ReactNode }) {
  const [isDue, setDue] = useState(isPageDrawn)
  useEffect(() => {
    isPageDrawn = true
    const timer = setTimeout(() => setDue(true))
    return () => clearTimeout(timer)
  }, [])
  return isDue && children
}
