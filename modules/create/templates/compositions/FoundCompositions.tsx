import { Sparkles } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { stepOf } from '~/shared/drawing/templates/gallery/galleryPlace'
import { classes } from '~/shared/ui/classes'
import { ErrorState } from '~/shared/ui/ErrorState'
import type { ComposedWish } from './composeByRule'
import { CompositionPreviewRenderer } from './CompositionPreviewRenderer'
import { Understood } from './Understood'
import { compositionId } from './compositionIds'
import { useBeginComposition } from './useBeginComposition'
import { useCompositions } from './useCompositions'

type Props = { wish: ComposedWish; opened: string; onOpen: (id: string) => void }

/** Upright ones are no higher than this. */
const mostHeight = 320
const places = [0, 1, 2]

/** Three designs that were made for a wish, side by side, over the templates that fit. */
export function FoundCompositions({ wish, opened, onOpen }: Props) {
  const { t } = useTranslation('studio')
  const { data, isError, isPaused, refetch } = useCompositions(wish)
  const { width, height } = wish.contentType
  const shape = { aspectRatio: `${width} / ${height}` }
  const begin = useBeginComposition(wish)
  // As in the list of templates: arrows go on, and Enter begins with the one that is open.
  const walk = (event: KeyboardEvent<HTMLElement>) => {
    const at = places.findIndex((place) => compositionId(place) === (event.target as HTMLElement).dataset.template)
    const page = data?.designs[at]?.page
    if (!page) return
    if (event.key === 'Enter' && compositionId(at) === opened) {
      event.preventDefault()
      begin(page)
    }
    const next = at + (stepOf(event.key, places.length) ?? 0)
    if (next === at || !data?.designs[next]) return
    event.preventDefault()
    event.currentTarget.querySelector<HTMLElement>(`[data-template="${compositionId(next)}"]`)?.focus()
    if (opened) onOpen(compositionId(next))
  }
  const card = { maxWidth: height > width ? (mostHeight * width) / height : undefined }
  return (
    <section className="px-4 pt-4 md:px-6">
      <Understood wish={wish} />
      <h2 className="mt-6 flex items-center gap-2 text-lg font-semibold">
        {t('compositions.title', 'Made for you')}
        {data?.isByAi && (
          <Sparkles size={18} className="text-primary-text" aria-label={t('compositions.byAi', 'By AI')} />
        )}
      </h2>
      {data && !data.isByAi && (
        <p className="mt-1 text-sm text-muted-foreground">
          {data.hasBrand
            ? t('compositions.byRule', 'Made without AI, from your words and the colors, fonts and logo of your brand.')
            : t('compositions.byWords', 'Made without AI, from your words.')}
        </p>
      )}
      {isError || (isPaused && !data) ? (
        <ErrorState
          size="inline"
          title={t('compositions.failed', 'No designs could be made')}
          onRetry={() => void refetch()}
        />
      ) : (
        // The cards are buttons; the keys lead from one to the next.
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
        <ul
          aria-label={t('compositions.title', 'Made for you')}
          onKeyDown={walk}
          className="-mx-4 mt-3 flex snap-x scroll-px-4 gap-4 overflow-x-auto px-4 py-1 md:-mx-6 md:scroll-px-6 md:px-6"
        >
          {places.map((place) => {
            const page = data?.designs[place]?.page
            const id = compositionId(place)
            return (
              <li key={place} className="min-w-36 flex-1 snap-start" style={card}>
                {page ? (
                  <button
                    type="button"
                    data-template={id}
                    aria-pressed={id === opened}
                    aria-label={t('compositions.design', 'Design {{number}}: {{headline}}', {
                      number: place + 1,
                      headline: page.name,
                    })}
                    onClick={() => onOpen(id)}
                    className={classes(
                      'block w-full overflow-hidden rounded-lg border shadow-xs hover:shadow-md',
                      id === opened && 'outline-2 outline-offset-2 outline-primary',
                    )}
                  >
                    <CompositionPreviewRenderer page={page} />
                  </button>
                ) : (
                  <div aria-hidden className="animate-skeleton rounded-lg bg-muted" style={shape} />
                )}
              </li>
            )
          })}
        </ul>
      )}
    </section>
  )
}
