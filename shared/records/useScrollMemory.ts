import { useLayoutEffect, type RefObject } from 'react'
import { useLocation, useNavigationType } from 'react-router'

/** How far each address was scrolled, as long as the page lives. */
const scrolled = new Map<string, number>()

/** Given to the link that leads back to a list. */
export const returning = { isReturn: true }

/** Whoever comes back to a list finds it where they left it. */
export function useScrollMemory(scroller: RefObject<HTMLElement | null>, isReady: boolean) {
  const { pathname, search, state } = useLocation()
  const isReturn = useNavigationType() === 'POP' || state?.isReturn === true
  const address = pathname + search
  useLayoutEffect(() => {
    const box = scroller.current
    if (!isReady || !box) return
    box.scrollTo({ top: isReturn ? scrolled.get(address) : 0 })
    const keep = () => void scrolled.set(address, box.scrollTop)
    box.addEventListener('scroll', keep, { passive: true })
    return () => box.removeEventListener('scroll', keep)
  }, [scroller, isReady, isReturn, address])
}
