/*
 * Supplies the score and the step list that several views of the setup checklist share. Both take
 * the results of useSetupChecklist as props, so a parent calls the hook once and hands the same
 * data to each. The list uses progress to tell loading and failure apart, then walks
 * readiness.checks and finds the matching step for each by id.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Progress } from '~/shared/ui/Progress'
import { Skeleton } from '~/shared/ui/Skeleton'
import { ChecklistStepRow } from './ChecklistStepRow'
import { setupSteps, type useSetupChecklist } from './useSetupChecklist'

/**
 * Derived from the hook's return type, so these props follow when the hook changes.
 */
type Checklist = Pick<ReturnType<typeof useSetupChecklist>, 'readiness' | 'progress'>

/** How much of the setup is done, in words and as a bar. */
export function SetupScore({ readiness: { completedCount, totalCount, score } }: Pick<Checklist, 'readiness'>) {
  const { t } = useTranslation('help')
  const words = t('common:home.checklist.score', '{{done}} of {{total}} done', {
    done: completedCount,
    total: totalCount,
  })
  // The score counts up to 100 and is scaled down for the bar: 40 becomes 0.4.
  return (
    <div className="flex items-center gap-3">
      <Progress label={words} value={score / 100} />
      <span className="tnum shrink-0 text-xs text-muted-foreground">{words}</span>
    </div>
  )
}

type StepsProps = Checklist & {
  /** Leaves out what is done. */
  isShort?: boolean
  onOpen: (href: string) => void
}

/** The steps, those still to do first. */
export function SetupSteps({ readiness, progress, isShort = false, onOpen }: StepsProps) {
  const { t } = useTranslation('help')
  // Loading has to be tested first: data is missing then too, and the error below would show
  // during the first load.
  if (progress.isLoading) return <Skeleton size="panel" rows={5} />
  if (!progress.data) {
    return (
      <ErrorState
        size="panel"
        title={t('common:home.checklist.failed', 'The first steps could not be loaded')}
        onRetry={() => void progress.refetch()}
      />
    )
  }
  return (
    <ul className="-mx-2">
      {readiness.checks.map(({ id, status, href }, place) => {
        if (isShort && status === 'complete') return null
        // A check whose id has no step draws nothing. Status and target come from the check, while
        // the step supplies the texts.
        const step = setupSteps.find((one) => one.id === id)
        return (
          step && (
            // On phones the day itself comes first, and the next step is enough.
            <li key={id} className={isShort && place > 0 ? 'max-md:hidden' : undefined}>
              <ChecklistStepRow step={step} isDone={status === 'complete'} onOpen={() => onOpen(href)} />
            </li>
          )
        )
      })}
    </ul>
  )
}
