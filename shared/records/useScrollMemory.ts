import { useLayoutEffect, useRef, type RefObject } from 'react'
import { useLocation, useNavigationType } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { recentRecords } from '~/packages/core/workspace/recentRecords'
import { scrollingBox } from '~/shared/ui/scrollingBox'

type Position = { top: number; left: number }

/** How far each address was scrolled, as long as the page lives. */
const scrolled = new Map<string, Position>()
/** Lists that were open before. */
const left = new Set<string>()
const start: Position = { top: 0, left: 0 }

/** Given to the link that leads back to a list. */
export const returning = { isReturn: true }

/** What is being made stands in the address as well, and moves nothing. */
function listAddress({ pathname, search }: { pathname: string; search: string }): string {
  const params = new URLSearchParams(search)
  params.delete('new')
  return `${pathname}?${params}`
}

/** The keys go on from the record that one comes from. A long list draws its row a moment later. */
function focusLastRecord(box: HTMLElement, workspaceId: string) {
  const [last] = recentRecords(workspaceId)
  if (!last) return
  const focus = () => box.querySelector<HTMLElement>(`a[href$="/${last.id}"]`)?.focus({ preventScroll: true })
  focus()
  requestAnimationFrame(() => document.activeElement === document.body && focus())
}

/** Whoever comes back to a list finds it where they left it. Parts that scroll by themselves are named by `data-scrolls`. */
export function useScrollMemory(scroller: RefObject<HTMLElement | null>, isReady: boolean) {
  const location = useLocation()
  const isReturn = useNavigationType() === 'POP' || location.state?.isReturn === true
  const address = listAddress(location)
  const workspaceId = useWorkspaceId()
  const placed = useRef<string>(undefined)
  useLayoutEffect(() => {
    if (!isReady || !scroller.current) return
    const box = scrollingBox(scroller.current)
    const keyOf = (part: HTMLElement) => `${address} ${part === box ? '' : part.dataset.scrolls}`
    if (placed.current !== address) {
      placed.current = address
      // Where nothing was ever scrolled the browser need not measure the page for it.
      const parts = scrolled.size > 0 ? [box, ...box.querySelectorAll<HTMLElement>('[data-scrolls]')] : []
      for (const part of parts) part.scrollTo((isReturn && scrolled.get(keyOf(part))) || start)
      if (isReturn && left.has(address)) focusLastRecord(box, workspaceId)
      left.add(address)
    }
    const keep = ({ target }: Event) => {
      if (!(target instanceof HTMLElement) || (target !== box && !target.dataset.scrolls)) return
      scrolled.set(keyOf(target), { top: target.scrollTop, left: target.scrollLeft })
    }
    box.addEventListener('scroll', keep, { passive: true, capture: true })
    return () => box.removeEventListener('scroll', keep, { capture: true })
  }, [scroller, isReady, isReturn, address, workspaceId])
}
