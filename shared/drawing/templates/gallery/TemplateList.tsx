import { useInfiniteQuery } from '@tanstack/react-query'
import { LayoutTemplate, SearchX } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, useEffect, useEffectEvent, useMemo, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type CanvasTemplate, distinctTemplates } from '~/shared/drawing/templates/canvasTemplate'
import { type TemplateFilter, templatesQuery } from '~/shared/drawing/templates/templatesData'
import { usePreviewGroupIds } from '~/packages/core/people/useUserGroups'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { QueryView } from '~/shared/ui/QueryView'
import { useInnerWidth } from '~/shared/ui/useInnerWidth'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { cardHeight, galleryColumns, type GalleryPlace, galleryStart, stepOf } from './galleryPlace'
import { TemplateCard, TemplateCardSkeleton } from './TemplateCard'

export const galleryGrid = 'grid content-start gap-x-4 grid-cols-[repeat(auto-fill,minmax(200px,1fr))]'

/** All templates that fit, as far as they have been asked for. */
export function useTemplates(place: TemplateFilter, isKnown = true) {
  const groups = usePreviewGroupIds()
  const query = useInfiniteQuery({ ...templatesQuery(useWorkspaceId(), { groups, ...place }), enabled: isKnown })
  const templates = useMemo(() => distinctTemplates(query.data?.pages.flat() ?? []), [query.data])
  return { query, templates }
}

type Props = {
  found: ReturnType<typeof useTemplates>
  place: GalleryPlace
  onChange: (next: Partial<GalleryPlace>) => void
  onUse?: (template: CanvasTemplate) => void
  /** What is said where there is none yet. */
  none?: ReactNode
  /** How cards of another kind differ. */
  drawCard?: (template: CanvasTemplate) => { facts?: string; picture?: ReactNode }
  /** Where several can be chosen: what lies around a card. */
  frameCard?: (template: CanvasTemplate, card: ReactNode) => ReactNode
  /** It scrolls together with what stands over it. */
  isInside?: boolean
}

export function TemplateList({ found, place, onChange, onUse, none, drawCard, frameCard, isInside }: Props) {
  const { t } = useTranslation('templates')
  const { query, templates } = found
  const isNarrowed =
    place.search !== '' ||
    place.below !== '' ||
    !!place.values ||
    !['', 'own', 'mine', 'catalogue'].includes(place.category)
  const empty = isNarrowed ? (
    <EmptyState
      icon={SearchX}
      title={t('noMatch', 'No templates match')}
      actions={<Button onClick={() => onChange(galleryStart)}>{t('common:clearFilters', 'Clear filters')}</Button>}
    />
  ) : (
    (none ?? (
      <EmptyState
        icon={LayoutTemplate}
        title={t('none', 'No templates yet')}
        text={t('noneText', 'Open a design, and choose “Save as template” in the menu of its name')}
      />
    ))
  )
  return (
    <QueryView
      query={query}
      errorTitle={t('failed', 'Templates could not be loaded')}
      skeleton={
        <div className={`${galleryGrid} min-h-0 flex-1 gap-y-6 overflow-hidden px-4 pt-5 md:px-6`}>
          {Array.from({ length: 15 }, (_, index) => (
            <TemplateCardSkeleton key={index} />
          ))}
        </div>
      }
    >
      {() =>
        templates.length > 0 ? <Cards {...{ found, place, onChange, onUse, drawCard, frameCard, isInside }} /> : empty
      }
    </QueryView>
  )
}

/** Only those in view are drawn, and more are asked for before the last one is. */
function Cards({ found: { query, templates }, place, onChange, onUse, drawCard, frameCard, isInside }: Props) {
  const { t } = useTranslation('templates')
  const scroller = useRef<HTMLDivElement>(null)
  const { width, isMeasured } = useInnerWidth(scroller)
  const columns = galleryColumns(width)
  const count = Math.ceil(templates.length / columns)
  const rows = useRowsInView({ scroller, count, rowHeight: cardHeight, most: 6, spare: 1 })
  const shown = isMeasured ? templates.slice(rows.first * columns, rows.end * columns) : []
  const { hasNextPage, isFetchingNextPage, isFetchNextPageError, isPaused, fetchNextPage } = query
  const hasFailed = isFetchNextPageError || (isPaused && isFetchingNextPage)
  const isNearEnd = isMeasured && rows.end >= count - 2
  const goOn = useEffectEvent(() => void fetchNextPage())
  useEffect(() => {
    if (isNearEnd && hasNextPage && !isFetchingNextPage && !isFetchNextPageError) goOn()
  }, [isNearEnd, hasNextPage, isFetchingNextPage, isFetchNextPageError])

  const walk = (event: KeyboardEvent<HTMLElement>) => {
    const { dataset } = event.target as HTMLElement
    const at = templates.findIndex(({ id }) => id === dataset.template)
    const step = stepOf(event.key, columns)
    const current = templates[at]
    if (event.key === 'Enter' && current && current.id === place.opened && onUse) {
      event.preventDefault()
      onUse(current)
    }
    const next = step === undefined ? undefined : templates[at + step]
    if (!next || at < 0) return
    event.preventDefault()
    event.currentTarget.querySelector<HTMLElement>(`[data-template="${next.id}"]`)?.focus()
    if (place.opened) onChange({ opened: next.id })
  }

  return (
    <div ref={scroller} className={classes('px-4 pt-5 md:px-6', !isInside && 'scroll-region')}>
      {/* The cards are buttons; the keys lead from one to the next. */}
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions */}
      <ul
        aria-label={t('title', 'Templates')}
        onKeyDown={walk}
        style={{ ...rows.style, gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`, gridAutoRows: cardHeight }}
        className="grid content-start gap-x-4"
      >
        {shown.map((template) => {
          const card = (
            <TemplateCard
              template={template}
              isOpen={template.id === place.opened}
              onOpen={() => onChange({ opened: template.id })}
              {...drawCard?.(template)}
            />
          )
          return <li key={template.id}>{frameCard ? frameCard(template, card) : card}</li>
        })}
      </ul>
      {hasFailed && (
        <div className="flex justify-center pb-6">
          <ErrorState
            size="inline"
            title={t('moreFailed', 'More templates could not be loaded')}
            onRetry={() => void fetchNextPage()}
          />
        </div>
      )}
    </div>
  )
}
