import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { runSteps, stateOf } from '~/modules/people/payroll/payroll'

/** The five steps of a run, filled as far as it is. */
export function RunBar({ status }: { status: string }) {
  const { t } = useTranslation('payroll')
  const { step: current } = stateOf(status)
  return (
    <ol aria-label={t('progress', 'Progress')} className="flex gap-1.5 px-4 pb-4 md:px-6">
      {runSteps.map(({ key, english }, index) => (
        <li key={key} aria-current={index === current ? 'step' : undefined} className="min-w-0 flex-1">
          <span className={classes('block h-1 rounded-full', index <= current ? 'bg-primary' : 'bg-muted')} />
          <span
            className={classes(
              'mt-1.5 block truncate text-xs',
              index === current ? 'font-semibold' : 'text-muted-foreground max-md:sr-only',
            )}
          >
            {t(key, english)}
          </span>
        </li>
      ))}
    </ol>
  )
}
