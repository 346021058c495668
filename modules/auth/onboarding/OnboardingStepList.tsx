/*
 * Draws an ordered list in which a step's position alone decides its look: steps before `current`
 * are done, the one at `current` is under way, and later ones still wait. The component keeps no
 * state, so the list moves on when its parent passes another number.
 */
import { Check, LoaderCircle, type LucideIcon } from 'lucide-react'
import { classes } from '~/shared/ui/classes'

export type OnboardingStep = { id: string; icon: LucideIcon; title: string; description: string }

/** What is done, what is under way, and what comes. */
export function OnboardingStepList({ steps, current }: { steps: OnboardingStep[]; current: number }) {
  return (
    <ol>
      {steps.map(({ id, icon: Icon, title, description }, index) => {
        // With four steps and `current` 2, steps 0 and 1 are done, 2 is active and 3 waits. A
        // `current` equal to the number of steps shows them all as done, with none active.
        const isDone = index < current
        const isActive = index === current
        // The step's own icon fills the circle only while it waits. Once a check or spinner takes
        // that place, the icon moves beside the title, so the step stays recognisable.
        const Sign = isDone ? Check : isActive ? LoaderCircle : Icon
        return (
          <li key={id} aria-current={isActive ? 'step' : undefined} className="flex gap-3">
            <span className="flex flex-col items-center">
              <span
                className={classes(
                  'flex size-8 items-center justify-center rounded-full border',
                  isDone && 'border-primary bg-primary text-primary-foreground',
                  isActive && 'border-primary text-primary-text',
                  !isDone && !isActive && 'text-subtle-foreground',
                )}
              >
                <Sign size={16} className={isActive ? 'animate-spin' : undefined} aria-hidden />
              </span>
              {index < steps.length - 1 && (
                <span className={classes('my-1 w-px flex-1', isDone ? 'bg-primary/50' : 'bg-border')} />
              )}
            </span>
            <span className={classes('min-h-16 pt-1.5 pb-4', !isDone && !isActive && 'text-muted-foreground')}>
              <span className="flex items-center gap-2 text-base font-medium">
                {(isDone || isActive) && <Icon size={16} className="text-subtle-foreground" aria-hidden />}
                {title}
              </span>
              <span className="block text-sm text-muted-foreground">{description}</span>
            </span>
          </li>
        )
      })}
    </ol>
  )
}
