import { LayoutTemplate } from 'lucide-react'
import { Fragment, type RefObject, useLayoutEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { tabText } from '~/packages/db/textStore'
import { EmptyState } from '~/shared/ui/EmptyState'
import { scrollingBox } from '~/shared/ui/scrollingBox'
import { BusinessActionCarousel } from './BusinessActionCarousel'
import { homeBlockParts, SharedTemplates } from './homeBlockParts'
import { type HomeBlock, shownBlocks } from './homeConfig'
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
  const isRow = (block: HomeBlock) => block === 'most_used' || block === 'newest'
  const all = shownBlocks(config)
  const blocks = home.isOneRow ? all.filter((block) => !isRow(block) || block === all.find(isRow)) : all
  // Right below those of the workspace.
  const sharedAt = home.showsShared ? blocks.findIndex(isRow) + 1 : undefined
  return (
    <div ref={region} className="px-4 pt-4 pb-8 md:px-6">
      <BusinessActionCarousel />
      {hasFailed ? (
        <TemplatesLoadFailedCard onRetry={retry} isRetrying={isLoading} />
      ) : isEmpty ? (
        <EmptyState
          icon={LayoutTemplate}
          title={t('templates:none', 'No templates yet')}
          text={t('templates:noneText', 'Open a design, and choose “Save as template” in the menu of its name')}
        />
      ) : (
        <div className="mt-6 grid gap-8 *:min-w-0">
          {blocks.map((block, at) => {
            const { Part } = homeBlockParts[block]
            return (
              <Fragment key={block}>
                {at === sharedAt && <SharedTemplates {...opening} />}
                <Part home={home} {...opening} />
              </Fragment>
            )
          })}
          {sharedAt === blocks.length && <SharedTemplates {...opening} />}
        </div>
      )}
    </div>
  )
}
