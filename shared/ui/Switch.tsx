import { useId, type ComponentProps } from 'react'
import { classes } from './classes'

type Props = Omit<
  ComponentProps<'input'>,
  'type' | 'role' | 'value' | 'checked' | 'onChange' | 'className' | 'size' | 'children' | 'id'
> & {
  label: string
  hideLabel?: boolean
  /** One line below the label. */
  help?: string
  value: boolean
  onChange: (value: boolean) => void
}

/** Takes effect at once; what waits for a button to be saved is a `Checkbox`. */
export function Switch({ label, hideLabel, help, value, onChange, ...input }: Props) {
  const id = useId()
  return (
    <label
      className={classes(
        'relative flex items-center justify-between gap-4 text-sm has-disabled:opacity-50',
        // As with boxes: the room of one ends where the next begins.
        hideLabel ? 'touch-target inline-flex' : 'pointer-coarse:min-h-11',
      )}
    >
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
      <input
        {...input}
        type="checkbox"
        role="switch"
        aria-label={hideLabel ? label : undefined}
        aria-describedby={help && !hideLabel ? id : undefined}
        aria-checked={value}
        checked={value}
        onChange={(event) => onChange(event.target.checked)}
        className="inline-flex h-5 w-8 shrink-0 appearance-none items-center rounded-full bg-input p-0.5 transition-colors duration-base before:size-4 before:rounded-full before:bg-white before:shadow-sm before:transition-transform before:duration-base checked:bg-primary checked:before:translate-x-3 rtl:checked:before:-translate-x-3"
      />
    </label>
  )
}
