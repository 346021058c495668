import { useState } from 'react'

/** True from the first time that something was open: it is fetched then, and stays so that it can leave as it came. */
export function useKept(isOpen: boolean): boolean {
  const [isKept, keep] = useState(isOpen)
  if (isOpen && !isKept) keep(true)
  return isKept
}
