import { useState } from 'react'
import { useLocation } from 'react-router'

/** What was known when this page opened: anything newer comes with the next one, so that nothing moves under a pointer. */
export function useSinceOpening<Value>(value: Value): Value {
  const { pathname } = useLocation()
  const [known, setKnown] = useState({ pathname, value })
  if (known.pathname === pathname) return known.value
  setKnown({ pathname, value })
  return value
}
