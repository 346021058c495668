import { classes } from '~/shared/ui/classes'

const steps = ['connect', 'configure', 'running', 'done'] as const
export type ImportStep = (typeof steps)[number]

/** How far an import has come. The words below it say what to do. */
export function ImportStepsBar({ current }: { current: ImportStep }) {
  const place = steps.indexOf(current)
  return (
    <div aria-hidden className="flex gap-1.5">
      {steps.map((step, index) => (
        <span
          key={step}
          className={classes(
            'h-1 flex-1 rounded-full transition-colors duration-slow',
            index < place ? 'bg-primary' : index === place ? 'bg-primary/60' : 'bg-muted',
          )}
        />
      ))}
    </div>
  )
}
