/*
 * Lists recent hires with their buddy, start date and progress, and opens the dialogs for choosing
 * a buddy or setting a goal. The figures come from the parent as one stats object, so nothing is
 * fetched here, and a retry goes back through the same object. A skeleton, an error or an empty
 * state is returned early, so the code for the list can rely on there being data and at least one
 * hire. The menu of a row writes the chosen hire and dialog into one state, from which the dialogs
 * below the list are drawn.
 */
import { Sprout, Target, UserRoundPlus } from 'lucide-react'
import { useState } from 'react'
import { employeeAddress } from '~/shared/people/employee'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Day } from '~/shared/ui/Day'
import { TextLink } from '~/shared/ui/TextLink'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Progress } from '~/shared/ui/Progress'
import { Skeleton } from '~/shared/ui/Skeleton'
import { BuddyDialog } from './BuddyDialog'
import { GoalDialog } from './GoalDialog'
import { HireTrend } from './HireTrend'
import type { NewHire } from './onboarding'
import type { OnboardingStats } from './useOnboardingStats'

/** Everybody who began in the last ninety days. */
export function NewHires({ stats }: { stats: OnboardingStats }) {
  const { t } = useTranslation('journeys')
  // One value for both dialogs, so they cannot be open together. It holds the hire as it was when
  // the menu entry was chosen; a later refetch of the list does not swap it under an open dialog.
  const [opened, setOpened] = useState<{ hire: NewHire; dialog: 'buddy' | 'goal' }>()
  // Data is asked for before the error: once there are figures, a later failure leaves them on
  // screen instead of replacing the list by the error.
  if (!stats.data) {
    if (!stats.isError) return <Skeleton />
    return (
      <ErrorState
        title={t('peopleFailed', 'New colleagues could not be loaded')}
        onRetry={() => void stats.refetch()}
      />
    )
  }
  const { hires } = stats.data
  if (hires.length === 0) {
    return (
      <EmptyState
        icon={Sprout}
        title={t('nobody', 'Nobody started in the last 90 days')}
        text={t('nobodyText', 'Here you see how new colleagues are getting on')}
      />
    )
  }
  const close = () => setOpened(undefined)
  return (
    <>
      <ul aria-label={t('people', 'New colleagues')} className="divide-y border-b">
        {hires.map((hire) => {
          // The first pairing that names this hire wins. Without one, buddy is undefined and
          // filter(Boolean) drops it from the line below the name, so a hire in Sales without a
          // buddy reads "Sales", with no dot after it.
          const buddy = stats.buddies.find(({ new_hire_id }) => new_hire_id === hire.id)?.buddy
          return (
            <li key={hire.id} className="flex items-center gap-4 py-3 ps-4 pe-3 text-sm md:ps-6 md:pe-5">
              <div className="min-w-0 flex-1">
                <TextLink isPlain isStrong isCut to={`${employeeAddress(hire.id)}?tab=start`}>
                  {hire.name}
                </TextLink>
                <p className="mt-0.5 truncate text-xs text-muted-foreground">
                  {[hire.department, buddy && t('buddyIs', 'Buddy: {{name}}', { name: buddy.legal_name })]
                    .filter(Boolean)
                    .join(' · ')}
                </p>
                <p className="text-xs text-muted-foreground sm:hidden">
                  <Day value={hire.startDate} />
                </p>
              </div>
              <span className="text-muted-foreground max-sm:hidden">
                <Day value={hire.startDate} />
              </span>
              <span className="w-28">
                {hire.tasksTotal > 0 ? (
                  <>
                    <Progress value={hire.completionRate / 100} label={t('figure.done', 'Steps done')} />
                    <span className="tnum mt-1 block text-xs text-muted-foreground">
                      {t('doneOf', '{{done}} of {{total}} steps', {
                        done: hire.tasksCompleted,
                        total: hire.tasksTotal,
                      })}
                    </span>
                  </>
                ) : (
                  <span className="text-xs text-muted-foreground">{t('noJourney', 'No journey')}</span>
                )}
              </span>
              <MoreMenu
                name={hire.name}
                entries={[
                  {
                    label: t('buddy.choose', 'Choose a buddy'),
                    icon: UserRoundPlus,
                    // The buddy dialog gets the whole hire, the goal dialog only the id and the
                    // name out of it.
                    onSelect: () => setOpened({ hire, dialog: 'buddy' }),
                  },
                  {
                    label: t('goal.new', 'Set a goal'),
                    icon: Target,
                    onSelect: () => setOpened({ hire, dialog: 'goal' }),
                  },
                ]}
              />
            </li>
          )
        })}
      </ul>
      <HireTrend months={stats.data.hireTrend} />
      {opened?.dialog === 'buddy' && <BuddyDialog hire={opened.hire} onClose={close} />}
      {opened?.dialog === 'goal' && <GoalDialog employeeId={opened.hire.id} name={opened.hire.name} onClose={close} />}
    </>
  )
}
