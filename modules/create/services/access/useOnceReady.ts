import { useState } from 'react'

/** What begins in an editor waits for the looks of the brand. Those of another kit never close it in the middle of work. */
export function useOnceReady(isReady: boolean): boolean {
  const [isOpen, setOpen] = useState(false)
  if (isReady && !isOpen) setOpen(true)
  return isReady || isOpen
}
