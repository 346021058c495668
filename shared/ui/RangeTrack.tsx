import { Slider } from 'radix-ui'
import type { ReactNode } from 'react'
import { useReadingDirection } from './useReadingDirection'

type Range = { start: number; end: number }
type Props = {
  startLabel: string
  endLabel: string
  value: Range
  onChange: (value: Range) => void
  max: number
  step?: number
  /** How near the ends may come. */
  least?: number
  /** Read aloud in place of the number. */
  textOf?: (value: number) => string
  /** Drawn below the chosen part, such as pictures of a film. */
  ground?: ReactNode
}

/** A part of something longer, which can be pulled at both ends. */
export function RangeTrack({
  startLabel,
  endLabel,
  value,
  onChange,
  max,
  step = 0.1,
  least = step,
  textOf,
  ground,
}: Props) {
  const thumb = 'touch-target relative flex h-14 w-3.5 items-center justify-center rounded-xs bg-primary'
  const grip = <span aria-hidden className="h-5 w-0.5 rounded-full bg-white" />
  return (
    <Slider.Root
      dir={useReadingDirection()}
      {...{ max, step }}
      minStepsBetweenThumbs={Math.ceil(least / step)}
      value={[value.start, value.end]}
      onValueChange={([start = 0, end = max]) => onChange({ start, end })}
      className="relative flex h-14 w-full touch-none items-center select-none"
    >
      <Slider.Track className="relative h-12 w-full overflow-hidden rounded-sm bg-muted">
        {ground}
        <Slider.Range className="absolute h-full border-y-2 border-primary bg-primary/15" />
      </Slider.Track>
      <Slider.Thumb aria-label={startLabel} aria-valuetext={textOf?.(value.start)} className={thumb}>
        {grip}
      </Slider.Thumb>
      <Slider.Thumb aria-label={endLabel} aria-valuetext={textOf?.(value.end)} className={thumb}>
        {grip}
      </Slider.Thumb>
    </Slider.Root>
  )
}
