import { Slider } from 'radix-ui'
import type { ReactNode } from 'react'
import { useReadingDirection } from './useReadingDirection'

type Props = {
  label: string
  labelledBy?: string
  value: number
  onChange: (value: number) => void
  onCommit?: (value: number) => void
  min?: number
  max?: number
  step?: number
  disabled?: boolean
  dir?: 'ltr' | 'rtl'
  /** Drawn in place of the plain track, as the colours of a picker. */
  track?: ReactNode
}

/** The bare slider; forms use `Slider`. */
export function SliderTrack({ label, labelledBy, value, onChange, onCommit, track, ...bounds }: Props) {
  return (
    <Slider.Root
      dir={useReadingDirection()}
      {...bounds}
      value={[value]}
      onValueChange={([next = value]) => onChange(next)}
      onValueCommit={([next = value]) => onCommit?.(next)}
      className="relative flex h-5 w-full min-w-16 touch-none items-center select-none data-disabled:opacity-50"
    >
      {track ?? (
        <Slider.Track className="relative h-1 w-full rounded-full bg-input">
          <Slider.Range className="absolute h-full rounded-full bg-primary" />
        </Slider.Track>
      )}
      <Slider.Thumb
        aria-label={labelledBy ? undefined : label}
        aria-labelledby={labelledBy}
        className="touch-target relative block size-4 rounded-full border border-input bg-white shadow-sm"
      />
    </Slider.Root>
  )
}
