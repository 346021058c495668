import { Check } from 'lucide-react'
import { classes } from './classes'

/** How far one has come: numbers in circles, with a tick on those that are done. */
export function Steps({ labels, current }: { labels: string[]; current: number }) {
  return (
    <ol className="flex items-center gap-2 text-sm">
      {labels.map((label, index) => (
        <li
          key={label}
          aria-current={index === current ? 'step' : undefined}
          className="flex items-center gap-2 after:h-px after:w-6 after:bg-border last:after:hidden sm:after:w-12"
        >
          <span
            className={classes(
              'tnum flex size-6 shrink-0 items-center justify-center rounded-full text-xs font-semibold',
              index === current
                ? 'bg-primary text-primary-foreground'
                : index < current
                  ? 'bg-primary-soft text-primary-text'
                  : 'bg-muted text-muted-foreground',
            )}
          >
            {index < current ? <Check size={14} aria-hidden /> : index + 1}
          </span>
          <span className={classes(index === current ? 'font-medium' : 'text-muted-foreground max-sm:sr-only')}>
            {label}
          </span>
        </li>
      ))}
    </ol>
  )
}
