import { classes } from './classes'
import { FormField, type FieldWords } from './FormField'
import { NumberField } from './NumberField'
import { SliderTrack } from './SliderTrack'

type Props = Omit<FieldWords, 'required'> & {
  value: number
  onChange: (value: number) => void
  /** Once a change is finished: for editors, which keep a history. */
  onCommit?: (value: number) => void
  min?: number
  max?: number
  step?: number
  unit?: string
  /** "sm" stands in one row with its label, as in inspectors. */
  size?: 'sm' | 'md'
  /** A double click on the small label brings this value back. */
  initial?: number
  disabled?: boolean
}

const decimalsOf = (step: number) => String(step).split('.')[1]?.length ?? 0

/** A number found by trying, with a field for those who know it. */
export function Slider({
  value,
  onChange,
  onCommit,
  min = 0,
  max = 100,
  step = 1,
  unit,
  size = 'md',
  initial,
  disabled,
  ...words
}: Props) {
  const reset = () => {
    if (initial === undefined || disabled) return
    onChange(initial)
    onCommit?.(initial)
  }
  return (
    <FormField {...words} hideLabel={words.hideLabel || size === 'sm'}>
      {(control) => (
        <div className="flex items-center gap-3">
          {size === 'sm' && !words.hideLabel && (
            // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- a short way; the field beside it does the same
            <span onDoubleClick={reset} className="w-20 shrink-0 truncate text-sm text-muted-foreground select-none">
              {words.label}
            </span>
          )}
          <SliderTrack
            label={words.label}
            labelledBy={control['aria-labelledby']}
            {...{ value, onChange, onCommit, min, max, step, disabled }}
          />
          <div className={classes('shrink-0', size === 'sm' ? 'w-14 pointer-coarse:w-18' : 'w-18')}>
            <NumberField
              label={words.label}
              hideLabel
              inset
              value={value}
              onChange={(next) => next !== null && onChange(next)}
              onCommit={(next) => next !== null && onCommit?.(next)}
              decimals={decimalsOf(step)}
              {...{ min, max, step, unit, disabled }}
            />
          </div>
        </div>
      )}
    </FormField>
  )
}
