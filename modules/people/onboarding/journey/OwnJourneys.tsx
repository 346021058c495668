/*
 * Shows a banner for the first of the current user's journeys that is not completed, and leads to
 * the onboarding page. The query gives the journey, an effect may go to that page at once, and the
 * button goes there on a click. The tab's text store remembers which journey has already led
 * there, so the effect does not repeat itself.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { useMemberView } from '~/shared/people/memberView'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { tabText } from '~/packages/db/textStore'
import { ownJourneysQuery } from '~/modules/people/onboarding/onboardingData'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { MarkedText } from '~/shared/ui/MarkedText'

/**
 * The value kept under this key is the id of a journey, not a mere yes, so a different open
 * journey leads there once more.
 */
const seenKey = 'zorvex:onboarding_seen'

/** The way on in one's journeys. Whoever opens My HR for the first time in a tab lands on them at once. */
export function OwnJourneys() {
  const { t, i18n } = useTranslation('journeys')
  const navigate = useNavigate()
  const isPreview = useMemberView()
  const { data } = useQuery(ownJourneysQuery(useWorkspaceId(), useUserId()))
  // The query sorts by creation, so the oldest open journey wins: of completed, in_progress and
  // not_started, the second is taken.
  const open = data?.find(({ status }) => status !== 'completed')
  useEffect(() => {
    if (!open || isPreview || tabText.get(seenKey) === open.id) return
    // Stored before leaving, so that coming back finds the same id and stays. The replaced history
    // entry keeps the back button from returning to the page that sent the person on.
    tabText.set(seenKey, open.id)
    void navigate('/ops/member/onboarding', { replace: true })
  }, [open, isPreview, navigate])
  if (!open) return null
  const hours = open.journey.estimated_duration_hours
  return (
    <section className="flex flex-wrap items-center gap-3 rounded-lg border bg-primary-soft px-4 py-3.5 text-sm">
      <span className="min-w-0 flex-1">
        <span className="block font-medium">{open.journey.name}</span>
        <span className="block text-xs text-muted-foreground">{open.journey.description}</span>
        <span className="flex flex-wrap gap-x-3 text-xs text-muted-foreground empty:hidden">
          {hours && (
            <span>{t('own.takes', 'Takes about {{hours}} h', { hours: hours.toLocaleString(i18n.language) })}</span>
          )}
          {open.due_date && (
            <span>
              <MarkedText text={t('goal.dueOn', 'Due {{when}}')} values={{ when: <Day value={open.due_date} /> }} />
            </span>
          )}
        </span>
      </span>
      <Button variant="primary" onClick={() => void navigate('/ops/member/onboarding')}>
        {open.status === 'in_progress' ? t('own.goOn', 'Continue') : t('own.begin', 'Start')}
      </Button>
    </section>
  )
}
