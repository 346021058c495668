import { Check } from 'lucide-react'
import { Fragment } from 'react'
import { classes } from '~/shared/ui/classes'

export type MergeStep = { id: string; label: string; done: boolean }

type Props = {
  steps: MergeStep[]
  currentStep: string
  /** Goes back to a step, or on to one that is ready. */ onStep?: (id: string) => void
}

/** How far the filling of a template has come. */
export function MergeStepIndicator({ steps, currentStep, onStep }: Props) {
  return (
    <ol className="flex h-11 items-center gap-1.5 text-sm sm:gap-2">
      {steps.map(({ id, label, done }, index) => {
        const isCurrent = id === currentStep
        return (
          <Fragment key={id}>
            {index > 0 && (
              <li
                role="presentation"
                className={classes('h-px w-3 shrink sm:w-6', done ? 'bg-primary' : 'bg-border')}
              />
            )}
            <li aria-current={isCurrent ? 'step' : undefined}>
              <button
                type="button"
                disabled={!onStep || isCurrent || (!done && steps.slice(0, index).some((step) => !step.done))}
                onClick={() => onStep?.(id)}
                className="flex items-center gap-1.5 rounded-sm py-1 enabled:hover:text-foreground"
              >
                <span
                  className={classes(
                    'tnum flex size-5 shrink-0 items-center justify-center rounded-full border text-2xs font-medium',
                    done && !isCurrent
                      ? 'border-primary bg-primary text-primary-foreground'
                      : isCurrent
                        ? 'border-primary text-primary-text'
                        : 'text-muted-foreground',
                  )}
                >
                  {done && !isCurrent ? <Check size={12} aria-hidden /> : index + 1}
                </span>
                <span className={isCurrent ? 'font-medium' : 'text-muted-foreground max-sm:sr-only'}>{label}</span>
              </button>
            </li>
          </Fragment>
        )
      })}
    </ol>
  )
}
