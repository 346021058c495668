import { useEffect, useState } from 'react'

const rest = 250

/** What was typed, once the person pauses. */
export function useSettled(typed: string): string {
  const [settled, setSettled] = useState(typed)
  useEffect(() => {
    const timer = setTimeout(setSettled, rest, typed)
    return () => clearTimeout(timer)
  }, [typed])
  return settled
}
