import { Check, Minus } from 'lucide-react'
import { useId, type ComponentProps } from 'react'
import { classes } from './classes'

type Props = Omit<
  ComponentProps<'input'>,
  'type' | 'value' | 'checked' | 'onChange' | 'className' | 'size' | 'children' | 'id'
> & {
  label: string
  /** The label is only read aloud: for the rows of a table. */
  hideLabel?: boolean
  /** One line below the label. */
  help?: string
  /** For something to be done, which ends with the tick. */
  isRound?: boolean
  value: boolean | 'mixed'
  onChange: (value: boolean) => void
}

export function Checkbox({ label, hideLabel, help, isRound, value, onChange, ...input }: Props) {
  const id = useId()
  return (
    <label
      className={classes(
        'relative inline-flex gap-2.5 text-sm has-disabled:opacity-50',
        // Boxes stand below each other: the room of one ends where the next begins.
        hideLabel ? 'touch-target' : 'pointer-coarse:min-h-11',
        help ? 'items-start' : 'items-center',
      )}
    >
      <span className={classes('relative inline-flex size-4 shrink-0', help && 'mt-0.5')}>
        <input
          {...input}
          type="checkbox"
          aria-label={hideLabel ? label : undefined}
          aria-describedby={help ? id : undefined}
          checked={value === true}
          ref={(box) => {
            if (box) box.indeterminate = value === 'mixed'
          }}
          onChange={(event) => onChange(event.target.checked)}
          className={classes(
            'peer size-4 appearance-none border border-input bg-card checked:border-primary checked:bg-primary indeterminate:border-primary indeterminate:bg-primary aria-invalid:border-destructive',
            isRound ? 'rounded-full' : 'rounded-xs',
          )}
        />
        <span className="pointer-events-none absolute inset-0 hidden items-center justify-center text-primary-foreground peer-checked:flex peer-indeterminate:flex">
          {value === 'mixed' ? (
            <Minus size={12} strokeWidth={2} aria-hidden />
          ) : (
            <Check size={12} strokeWidth={2} aria-hidden />
          )}
        </span>
      </span>
      {!hideLabel && (
        <span>
          {label}
          {help && (
            <span id={id} className="block text-xs text-muted-foreground">
              {help}
            </span>
          )}
        </span>
      )}
    </label>
  )
}
