/*
 * Draws a sticky bar of category links and marks the one being read. An observer follows the
 * sections on the page and sets the current id; a click sets it too. Either way a second effect
 * then scrolls the bar until the marked tab is in view.
 */
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Props = { sections: { id: string; name: string }[] }

/**
 * The sections on the page must carry this id, since the observer and the links find them by it.
 */
export const sectionId = (id: string) => `category-${id}`

/** The categories, always in view. The one that is being read is marked, and shown. */
export function CategoryTabs({ sections }: Props) {
  const { t } = useTranslation('guests')
  const bar = useRef<HTMLElement>(null)
  const [current, setCurrent] = useState(sections[0]?.id)
  // Joined to a string because effects compare by identity: a new array with the same ids gives an
  // equal string, and the observer is not rebuilt. The ids must not contain a comma, as they are
  // split at it again.
  const ids = sections.map(({ id }) => id).join()

  useEffect(() => {
    // The observer reports only sections whose state changed, so this set remembers the others
    // that are still in view.
    const seen = new Set<string>()
    const watch = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) {
          if (isIntersecting) seen.add(target.id)
          else seen.delete(target.id)
        }
        // Searches in menu order, so of several visible sections the topmost is marked. With none
        // in view the last mark stays.
        const first = ids.split(',').find((id) => seen.has(sectionId(id)))
        if (first) setCurrent(first)
      },
      // Below the bar, in the upper half of the view.
      { rootMargin: '-64px 0px -60% 0px' },
    )
    for (const id of ids.split(',')) {
      const section = document.getElementById(sectionId(id))
      if (section) watch.observe(section)
    }
    return () => watch.disconnect()
  }, [ids])

  useEffect(() => {
    const tab = bar.current?.querySelector<HTMLElement>('[aria-current]')
    // Only sideways: the page itself must not move.
    if (tab) bar.current?.scrollTo({ left: tab.offsetLeft - 20, behavior: 'smooth' })
  }, [current])

  return (
    <nav
      ref={bar}
      aria-label={t('categories', 'Categories')}
      className="sticky top-0 z-sticky flex shrink-0 gap-6 overflow-x-auto border-b bg-card px-5"
    >
      {sections.map(({ id, name }) => (
        <a
          key={id}
          href={`#${sectionId(id)}`}
          aria-current={id === current ? 'true' : undefined}
          onClick={(event) => {
            // Keeps the hash out of the address, and so out of the browser's history.
            event.preventDefault()
            document.getElementById(sectionId(id))?.scrollIntoView()
            setCurrent(id)
          }}
          className={classes(
            'flex h-12 shrink-0 items-center border-b-2 font-medium whitespace-nowrap',
            id === current
              ? 'border-primary text-foreground'
              : 'border-transparent text-muted-foreground hover:text-foreground',
          )}
        >
          {name}
        </a>
      ))}
    </nav>
  )
}
