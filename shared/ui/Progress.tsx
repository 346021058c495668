import { classes } from './classes'

type Props = {
  /** What is under way, for screen readers. */
  label: string
  /** From 0 to 1; without it the work has no known length. */
  value?: number
  variant?: 'bar' | 'ring'
  /** Of the ring, in pixels. */
  size?: number
}

export function Progress({ label, value, variant = 'bar', size = 16 }: Props) {
  const part = value === undefined ? undefined : Math.min(1, Math.max(0, value))
  const state = {
    role: 'progressbar',
    'aria-label': label,
    'aria-valuemin': 0,
    'aria-valuemax': 100,
    'aria-valuenow': part === undefined ? undefined : Math.round(part * 100),
  }
  if (variant === 'bar') {
    return (
      <div {...state} className="h-1 w-full overflow-hidden rounded-full bg-muted">
        <div
          style={part === undefined ? undefined : { width: `${part * 100}%` }}
          className={classes(
            'h-full rounded-full bg-primary',
            part === undefined ? 'w-1/3 animate-progress' : 'transition-[width] duration-slow',
          )}
        />
      </div>
    )
  }
  const radius = 7
  const round = 2 * Math.PI * radius
  return (
    <svg
      {...state}
      width={size}
      height={size}
      viewBox="0 0 16 16"
      fill="none"
      strokeWidth="2"
      className={classes('shrink-0 -rotate-90', part === undefined && 'animate-spin')}
    >
      <circle cx="8" cy="8" r={radius} className="stroke-muted" />
      <circle
        cx="8"
        cy="8"
        r={radius}
        strokeLinecap="round"
        strokeDasharray={`${round * (part ?? 0.3)} ${round}`}
        className="stroke-primary"
      />
    </svg>
  )
}
