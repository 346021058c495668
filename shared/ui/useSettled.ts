import { useEffect, useState } from 'react'

/** The text once nobody has typed for a moment. */
export function useSettled(text: string, rest = 120): string {
  const [settled, setSettled] = useState(text)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(text), rest)
    return () => clearTimeout(timer)
  }, [text, rest])
  return settled
}
