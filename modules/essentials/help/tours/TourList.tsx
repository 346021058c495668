/*
 * Lists the tours whose page this person has in the navigation, marks the finished ones, and
 * starts one or all of them. What is finished comes from two places: the shared `tourRun` and the
 * list stored in `user_onboarding`. Every start goes through `start`, which tells the parent and
 * then hands the chosen tours to `startTours`.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck, Play } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'
import { useObservable } from '~/shared/editor/observable'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { Button } from '~/shared/ui/Button'
import { startTours, tourRun } from './tourRun'
import { type Tour, tours } from './tours'

/** The tours, to be taken at any time. One that was left goes on where it stopped. */
export function TourList({ onStart }: { onStart: () => void }) {
  const { t } = useTranslation('help')
  const userId = useUserId()
  const { entries } = useNavigationSections()
  const { completedTourIds } = useObservable(tourRun)
  // Keyed by the person, so that another account in the same browser does not get this one's
  // answer from the cache.
  const { data: known } = useQuery({
    queryKey: ['completed-tours', userId],
    queryFn: async ({ signal }) => {
      const answer = backendClient.from('user_onboarding').select('completed_tours').abortSignal(signal)
      // Somebody without a row yet has simply finished nothing; `maybeSingle` gives null for that
      // instead of an error.
      return (await answer.maybeSingle().throwOnError()).data?.completed_tours ?? []
    },
  })
  // Until the query has answered, only the tours known to `tourRun` are marked. A tour in both
  // lists does no harm, as they are only searched.
  const done = [...completedTourIds, ...(known ?? [])]
  // The navigation is compared without the query: a page `/a?tab=b` is open when an entry leads to
  // `/a`. Tours without a page are shown to everybody.
  const open = tours.filter(({ page }) => !page || entries.some(({ href }) => href === page.split('?')[0]))
  const start = (chosen: Tour[]) => {
    // Comes first, so that the parent can make way before the tour begins.
    onStart()
    startTours(chosen, 'learning_center')
  }
  return (
    <section className="mt-6">
      <div className="mb-2 flex items-center justify-between">
        <h3 className="heading text-lg">{t('tours.title', 'Tours')}</h3>
        {open.length > 1 && (
          <Button size="sm" variant="ghost" onClick={() => start(open)}>
            {t('tours.all', 'Take them all')}
          </Button>
        )}
      </div>
      <ul className="-mx-2">
        {open.map((tour) => (
          <li key={tour.id}>
            <button
              type="button"
              onClick={() => start([tour])}
              className="ring-inset-focus flex min-h-10 w-full items-center gap-3 rounded-md px-2 text-start text-sm hover:bg-hover"
            >
              <Play size={16} className="text-primary-text" aria-hidden />
              <span className="flex-1 font-medium">{t(tour.title.key, tour.title.english)}</span>
              {done.includes(tour.id) ? (
                <CircleCheck
                  size={16}
                  className="text-green-text"
                  aria-label={t('common:home.checklist.done', 'Done')}
                />
              ) : (
                <span className="text-xs text-muted-foreground">
                  {t('tours.steps', '{{count}} steps', { count: tour.steps.length })}
                </span>
              )}
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}
