import { type RefObject, useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { classes } from '~/shared/ui/classes'
import { headingLevel } from '~/modules/knowledge/wiki/page/blocks'
import { idsInOrder } from '~/modules/knowledge/wiki/page/blockTree'
import type { OpenPage } from '~/modules/knowledge/wiki/page/openPage'
import { useSettled } from './useSettled'

const rowOf = (id: string) => document.querySelector<HTMLElement>(`[data-block="${id}"]`)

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
  useSettled(page.revision)
  const [current, setCurrent] = useState<string>()
  const headings = idsInOrder(page.tree).flatMap((id) => {
    const block = page.block(id)
    const level = block ? headingLevel(block) : 0
    return block && level > 0 && block.content.text ? [{ id, level, text: block.content.text }] : []
  })
  const ids = headings.map(({ id }) => id).join()
  useEffect(() => {
    const box = scroller.current
    if (!box) return undefined
    const follow = () => {
      const edge = box.getBoundingClientRect().top + 96
      const all = ids.split(',').filter(Boolean)
      setCurrent(all.findLast((id) => (rowOf(id)?.getBoundingClientRect().top ?? Infinity) <= edge) ?? all[0])
    }
    follow()
    box.addEventListener('scroll', follow, { passive: true })
    return () => box.removeEventListener('scroll', follow)
  }, [scroller, ids])
  if (headings.length === 0) {
    return (
      <p className="p-4 text-sm text-muted-foreground">
        {t('wiki.noHeadings', 'The headings of the page will stand here')}
      </p>
    )
  }
  const top = Math.min(...headings.map(({ level }) => level))
  return (
    <ul aria-label={t('wiki.outline', 'Outline')} className="p-2">
      {headings.map(({ id, level, text }) => (
        <li key={id}>
          <button
            type="button"
            aria-current={id === current ? 'location' : undefined}
            onClick={() => {
              rowOf(id)?.scrollIntoView({ block: 'start', behavior: 'smooth' })
              onGo?.()
            }}
            style={{ paddingInlineStart: 8 + (level - top) * 16 }}
            className={classes(
              'min-h-8 w-full rounded-md pe-2 text-start text-sm pointer-coarse:min-h-11',
              id === current ? 'bg-primary-soft font-medium text-primary-text' : 'text-muted-foreground hover:bg-hover',
            )}
          >
            {text}
          </button>
        </li>
      ))}
    </ul>
  )
}
