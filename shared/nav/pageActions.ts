import type { LucideIcon } from 'lucide-react'
import { useEffect, useRef, type RefObject } from 'react'

/** Something that can be done on the page in view: "Export CSV". */
export type PageAction = { label: string; icon: LucideIcon; shortcut?: string; onSelect: () => void }

const pages = new Set<RefObject<PageAction[]>>()

/** Offers what a page can do in the command palette, for as long as it is in view. */
export function usePageActions(actions: PageAction[]) {
  const latest = useRef(actions)
  useEffect(() => {
    latest.current = actions
  })
  useEffect(() => {
    pages.add(latest)
    return () => {
      pages.delete(latest)
    }
  }, [])
}

export const currentPageActions = (): PageAction[] => [...pages].flatMap((page) => page.current)
