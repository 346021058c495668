import { Suspense, useEffect, useEffectEvent } from 'react'
import { languageOfTag } from '~/packages/core/languages/formats'
import { textsHere } from '~/packages/core/languages/loadLanguage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { translations } from '~/packages/core/translations'
import { useLocation, useNavigate } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'
import { localText, tabText } from '~/packages/db/textStore'
import { useObservable } from '~/shared/editor/observable'
import { onTourWanted } from '~/shared/help/openHelp'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { onTourCompleted, pageOf, startTours, tourRun } from './tourRun'

const TourOverlay = lazyPart(() => import('./TourOverlay').then((file) => file.TourOverlay))

const visitKey = 'zorvex:visit'
const offerId = 'first-tour'

/** A visit lasts as long as its tab. True only once: when somebody comes for the second time. */
function isSecondVisit(userId: string): boolean {
  const key = `${visitKey}:${userId}`
  if (tabText.get(key)) return false
  tabText.set(key, 'open')
  const visits = Number(localText.get(key)) || 0
  if (visits < 2) localText.set(key, String(visits + 1))
  return visits === 1
}

/** Somebody came for the second time, and has not been home since. */
let isOfferDue = false

/** Shows the tour that somebody takes, remembers those that were finished, and offers the first one once. */
export function GuidedTourHost() {
  const { t } = useTranslation('help')
  const userId = useUserId()
  const navigate = useNavigate()
  const { pathname, search } = useLocation()
  const { tour } = useObservable(tourRun)
  const isHome = pathname === '/home'

  const goThere = useEffectEvent((page: string | undefined) => {
    if (page && page !== pathname + search) void navigate(page)
  })
  useEffect(
    () =>
      onTourCompleted((tourId, { runEnded, returnTo }) => {
        // A tour that is offered once more does no harm.
        void backendClient.rpc('complete_tour', { p_tour: tourId }).then()
        if (runEnded) goThere(returnTo)
      }),
    [],
  )
  useEffect(() => {
    if (tour) goThere(pageOf(tour))
  }, [tour])

  const offer = useEffectEvent(async () => {
    const { data, error } = await backendClient.from('user_onboarding').select('completed_tours').maybeSingle()
    // That of a single page says little about the rest.
    if (error || data?.completed_tours.some((id) => id !== 'brand')) return
    // The frame brings no texts of the help along, and what is said once is not written again when they arrive.
    const [{ frameTour }] = await Promise.all([
      import('./tours'),
      textsHere(languageOfTag(translations.language), 'help'),
    ])
    showToast({
      id: offerId,
      kind: 'info',
      title: t('tours.offer', 'New here?'),
      text: t('tours.offerText', 'Look around first'),
      action: { label: t('tours.start', 'Take the tour'), onClick: () => startTours([frameTour], 'offer') },
      closeLabel: t('common:notNow', 'Not now'),
      duration: 30_000,
    })
  })
  useEffect(() => {
    isOfferDue ||= Boolean(userId) && isSecondVisit(userId)
    if (!isOfferDue || !isHome) return
    const timer = setInterval(() => {
      // It would lie over the words of a greeting.
      if (document.querySelector('[role="dialog"]')) return
      clearInterval(timer)
      isOfferDue = false
      void offer()
    }, 3000)
    return () => {
      clearInterval(timer)
      // Elsewhere it would lie over the work.
      closeToast(offerId)
    }
  }, [userId, isHome])

  const show = useEffectEvent(async (tourId: string, isAgain: boolean) => {
    const { data, error } = await backendClient.from('user_onboarding').select('completed_tours').maybeSingle()
    if (tourRun.get().tour || (!isAgain && (error || data?.completed_tours.includes(tourId)))) return
    const { editorTour, tours } = await import('./tours')
    startTours(
      [...tours, editorTour].filter(({ id }) => id === tourId),
      'page',
    )
    // Whoever leaves it has seen it, too.
    void backendClient.rpc('complete_tour', { p_tour: tourId }).then()
  })
  useEffect(() => onTourWanted((tourId, isAgain) => void show(tourId, isAgain)), [])

  return <Suspense fallback={null}>{tour && <TourOverlay key={tour.id} />}</Suspense>
}
