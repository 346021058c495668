import { ChevronLeft } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useLocation, useMatches } from 'react-router'
import { moreGroup } from '~/shared/nav/arrangedSections'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { classes } from '~/shared/ui/classes'

/** On phones the pages of a section stand beside each other above the one in view, or a link leads back to their list. */
export function SectionPages() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const isOfRecord = Object.keys(useMatches().at(-1)?.params ?? {}).length > 0 || pathname.endsWith('/new')
  const { current, currentSection } = useNavigationSections()
  const here = useRef<HTMLAnchorElement>(null)
  useEffect(() => {
    // With the next frame, which measures the page anyway.
    const frame = requestAnimationFrame(() => here.current?.scrollIntoView({ block: 'nearest', inline: 'center' }))
    return () => cancelAnimationFrame(frame)
  }, [current])
  const pages =
    currentSection?.groups.flatMap(({ id, items }) =>
      id === moreGroup ? items.filter((entry) => entry === current) : items,
    ) ?? []
  const list = currentSection?.phoneList
  if (pathname === list) return null
  if (list) {
    return (
      <Link
        to={list}
        className="ring-inset-focus flex h-11 shrink-0 items-center gap-1 px-3 text-sm text-muted-foreground"
      >
        <ChevronLeft size={16} className="rtl:-scale-x-100" aria-hidden />
        {t('nav:back', 'Back')}
      </Link>
    )
  }
  // The page of a record leads back to its list. Tabs of a page may have addresses of their own.
  if (!currentSection || pages.length < 2 || !current || isOfRecord) return null
  return (
    <nav
      aria-label={t(currentSection.label.key, currentSection.label.english)}
      className="flex shrink-0 gap-1 overflow-x-auto border-b px-2 [scrollbar-width:none]"
    >
      {pages.map((page) => (
        <Link
          key={page.href}
          ref={page === current ? here : undefined}
          to={page.href}
          aria-current={page === current ? 'page' : undefined}
          className={classes(
            'ring-inset-focus flex h-11 shrink-0 items-center px-2 text-sm font-medium',
            page === current ? 'text-foreground' : 'text-muted-foreground',
          )}
        >
          {t(page.label.key, page.label.english)}
        </Link>
      ))}
    </nav>
  )
}
