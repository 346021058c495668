import { useEffect, useRef } from 'react'
import { useNavigationType } from 'react-router'

/** With the link that led to a page its focus goes. The new page takes it, so that the Tab key goes on from there. */
export function useFocusOnArrival() {
  const page = useRef<HTMLElement>(null)
  const isFollowed = useNavigationType() !== 'POP'
  useEffect(() => {
    if (isFollowed && document.activeElement === document.body) page.current?.focus({ preventScroll: true })
    // Only where it opens; what changes in its address moves nothing.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [])
  return { ref: page, tabIndex: -1 }
}
