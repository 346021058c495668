/*
 * Draws a ring whose coloured arc covers the given share of the circle. The arc is a single dash
 * as long as the circumference, shifted by the part to be left open. The svg is turned back by a
 * quarter because a circle's outline begins at three o'clock.
 */
import { classes } from '~/shared/ui/classes'

type Props = {
  /** 0 to 1. */
  progress: number
  size?: number
  stroke?: number
  running: boolean
  /**
   * Outweighs running when both are set.
   */
  finished: boolean
}

/** How much of a time has passed, from the top on. */
export function TimerRing({ progress, size = 32, stroke = 3, running, finished }: Props) {
  // Half the stroke lies outside the radius, so this keeps the ring within its box: size 20 and
  // stroke 3 give 8.5.
  const radius = (size - stroke) / 2
  // For a radius of 8.5 this is about 53.4; progress 0.75 then shifts the dash by about 13.4 and
  // leaves three quarters drawn.
  const around = 2 * Math.PI * radius
  const ring = { cx: size / 2, cy: size / 2, r: radius, strokeWidth: stroke }
  return (
    <svg width={size} height={size} className="-rotate-90 fill-none" aria-hidden="true">
      <circle {...ring} className="stroke-foreground/20" />
      <circle
        {...ring}
        strokeLinecap="round"
        strokeDasharray={around}
        strokeDashoffset={around * (1 - progress)}
        className={classes(
          'transition-[stroke-dashoffset] duration-1000 ease-linear',
          finished ? 'stroke-destructive' : running ? 'stroke-primary-text' : 'stroke-muted-foreground',
        )}
      />
    </svg>
  )
}
