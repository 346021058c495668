import { LayoutTemplate } from 'lucide-react'
import { type RefObject, useLayoutEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { tabText } from '~/packages/db/textStore'
import { EmptyState } from '~/shared/ui/EmptyState'
import { scrollingBox } from '~/shared/ui/scrollingBox'
import { BusinessActionCarousel } from './BusinessActionCarousel'
import { homeBlockParts } from './homeBlockParts'
import { shownBlocks } from './homeConfig'
import { TemplatesLoadFailedCard } from './TemplatesLoadFailedCard'
import type { TemplatesHomeState } from './useTemplatesHome'

/** How far the first view was scrolled when it was left, also for whoever comes back from an editor. */
const leftKey = 'zorvex:templates_left'
export const readLeft = (): number => Number(tabText.get(leftKey)) || 0

type Opening = { opened: string; onOpen: (id: string) => void }
type Props = Opening & {
  home: TemplatesHomeState
  /** How far it was scrolled when it was left. */
  left: RefObject<number>
}

/** Templates by what they are for, by use, by collection and by age, in the order that the workspace chose. */
export function TemplatesHome({ home, left, ...opening }: Props) {
  const { t } = useTranslation('studio')
  const region = useRef<HTMLDivElement>(null)
  const { config, shelves, used, hasFailed, isLoading, retry } = home
  const isThere = shelves !== undefined || used !== undefined
  useLayoutEffect(() => {
    if (!region.current || !isThere) return undefined
    const box = scrollingBox(region.current)
    box.scrollTop = left.current
    const keep = () => {
      left.current = box.scrollTop
    }
    box.addEventListener('scroll', keep, { passive: true })
    return () => {
      box.removeEventListener('scroll', keep)
      tabText.set(leftKey, String(left.current))
    }
  }, [left, isThere])
  const isEmpty = shelves?.length === 0 && used?.length === 0
  return (
    <div ref={region} className="px-4 pt-4 pb-8 md:px-6">
      <BusinessActionCarousel />
      {hasFailed ? (
        <TemplatesLoadFailedCard onRetry={retry} isRetrying={isLoading} />
      ) : isEmpty ? (
        <EmptyState
          icon={LayoutTemplate}
          title={t('templates:none', 'No templates yet')}
          text={t('templates:noneText', 'Open a design, and choose "Save as template" in the menu of its name')}
        />
      ) : (
        <div className="mt-6 grid gap-8 *:min-w-0">
          {shownBlocks(config).map((block) => {
            const { Part } = homeBlockParts[block]
            return <Part key={block} home={home} {...opening} />
          })}
        </div>
      )}
    </div>
  )
}
