/*
 * Turns the headings of a page into an outline, marks the one being read, and brings the reader to
 * a heading named in the address. Both the panel and the link take their headings from headingsOf,
 * so their slugs agree. Blocks are then found in the document by their data-block id.
 */
import { type RefObject, useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useLocation } from 'react-router'
import { classes } from '~/shared/ui/classes'
import { toCompactSlug } from '~/shared/ui/toCompactSlug'
import { headingLevel } from '~/modules/knowledge/wiki/page/blocks'
import { idsInOrder } from '~/modules/knowledge/wiki/page/blockTree'
import type { OpenPage } from '~/modules/knowledge/wiki/page/openPage'
import { useSettled } from './useSettled'

const rowOf = (id: string) => document.querySelector<HTMLElement>(`[data-block="${id}"]`)

/**
 * Headings in reading order, without empty ones. Text that leaves no slug falls back to the
 * block's id. Equal texts share a slug, so an address leads to the first of them, while a click in
 * the panel goes by id.
 */
function headingsOf(page: OpenPage) {
  return idsInOrder(page.tree).flatMap((id) => {
    const block = page.block(id)
    const level = block ? headingLevel(block) : 0
    const text = block?.content.text ?? ''
    return level > 0 && text ? [{ id, level, text, slug: toCompactSlug(text) || id }] : []
  })
}

/** A link may lead to a heading. In a long page that is drawn a moment after the first ones. */
export function useLinkedHeading(page: OpenPage): void {
  const { hash } = useLocation()
  useEffect(() => {
    const heading = hash && headingsOf(page).find(({ slug }) => `#${slug}` === hash)
    if (!heading) return undefined
    // The row is looked up when the time is over, not before, as it may not be drawn yet. If it is
    // still missing, nothing scrolls.
    const timer = setTimeout(() => rowOf(heading.id)?.scrollIntoView({ block: 'start' }), 300)
    return () => clearTimeout(timer)
    // Only when the page is opened by it.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [page])
}

/** The headings of a page, and at which of them one reads. */
export function OutlinePanel({
  page,
  scroller,
  onGo,
}: {
  page: OpenPage
  scroller: RefObject<HTMLElement | null>
  onGo?: () => void
}) {
  const { t } = useTranslation('kb')
  // The result is not used. headingsOf reads the page directly, so the panel needs a new render to
  // see changed headings.
  useSettled(page.revision)
  const [current, setCurrent] = useState<string>()
  const headings = headingsOf(page)
  // A string, because headings is a new array in every render and would restart the effect each
  // time. Ids must not contain a comma, as follow splits them there again.
  const ids = headings.map(({ id }) => id).join()
  useEffect(() => {
    const box = scroller.current
    if (!box) return undefined
    const follow = () => {
      const edge = box.getBoundingClientRect().top + 96
      const all = ids.split(',').filter(Boolean)
      // The last heading at or above the edge is the current one. With the box at 60 the edge is
      // 156, so of headings at -200, 120 and 400 the second is chosen. Rows that are not drawn
      // count as infinitely far down, and above the first heading the first one is marked.
      setCurrent(all.findLast((id) => (rowOf(id)?.getBoundingClientRect().top ?? Infinity) <= edge) ?? all[0])
    }
    follow()
    box.addEventListener('scroll', follow, { passive: true })
    return () => box.removeEventListener('scroll', follow)
  }, [scroller, ids])
  if (headings.length === 0) {
    return (
      <p className="p-4 text-sm text-muted-foreground">
        {t('wiki.noHeadings', 'The headings of the page show up here')}
      </p>
    )
  }
  // Indents start from the highest level in use: levels 2, 3 and 2 give 8, 24 and 8 pixels.
  const top = Math.min(...headings.map(({ level }) => level))
  return (
    <ul aria-label={t('wiki.outline', 'Outline')} className="p-2">
      {headings.map(({ id, level, text, slug }) => (
        <li key={id}>
          <Link
            to={`#${slug}`}
            replace
            aria-current={id === current ? 'location' : undefined}
            onClick={() => {
              // The link only changes the hash, and useLinkedHeading does not react to that, so
              // the scrolling is done here.
              rowOf(id)?.scrollIntoView({ block: 'start', behavior: 'smooth' })
              onGo?.()
            }}
            style={{ paddingInlineStart: 8 + (level - top) * 16 }}
            className={classes(
              'flex min-h-8 w-full items-center rounded-md py-1 pe-2 text-sm pointer-coarse:min-h-11',
              id === current ? 'bg-primary-soft font-medium text-primary-text' : 'text-muted-foreground hover:bg-hover',
            )}
          >
            {text}
          </Link>
        </li>
      ))}
    </ul>
  )
}
