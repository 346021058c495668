import { useEffect, useEffectEvent, type RefObject } from 'react'
import { isTyping } from '~/shared/ui/useShortcut'

/**
 * J and K walk through the entries, E marks one as done. The keys belong to the feed while the focus is in its sheet or
 * nowhere; elsewhere, and always beside a dock, the page has them. Lists of one sheet are walked through as one.
 */
export function useFeedKeys(feed: RefObject<HTMLElement | null>, onDone: (itemId: string) => void) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    const place = feed.current?.closest('[role="dialog"], main, aside')
    const isNowhere = event.target === document.body && !place?.matches('aside')
    const isOurs = isNowhere || (event.target instanceof Node && place?.contains(event.target))
    if (!isOurs || event.metaKey || event.ctrlKey || event.altKey || isTyping(event.target)) return
    const key = { ArrowDown: 'j', ArrowUp: 'k' }[event.key] ?? event.key.toLowerCase()
    if (!['j', 'k', 'e'].includes(key)) return

    const entries = [...((place ?? feed.current)?.querySelectorAll<HTMLElement>('[data-item]') ?? [])]
    const at = entries.findIndex((entry) => entry.parentElement?.contains(document.activeElement))
    if (key === 'e' && at !== -1 && !feed.current?.contains(entries[at] ?? null)) return
    const next = key === 'k' ? entries[Math.max(0, at - 1)] : (entries[at + 1] ?? entries[at - 1])
    event.preventDefault()
    event.stopImmediatePropagation()
    if (key === 'e' && at === -1) return
    next?.focus()
    next?.scrollIntoView({ block: 'nearest' })
    if (key === 'e') onDone(entries[at]?.dataset.item ?? '')
  })
  useEffect(() => {
    window.addEventListener('keydown', press, true)
    return () => window.removeEventListener('keydown', press, true)
  }, [])
}
