import { classes } from './classes'
import { FormField, type FieldWords } from './FormField'
import type { Option } from './options'

type Props<Value extends string> = FieldWords & {
  /** A `note` stands below its label, for a choice that needs a word of explanation. */
  options: Option<Value>[]
  value: Value | null | undefined
  onChange: (value: Value) => void
  disabled?: boolean
}

/** A choice among a few that need words. Short ones stand side by side in a `SegmentedRadioGroup`. */
export function RadioGroup<Value extends string>({ options, value, onChange, disabled, ...words }: Props<Value>) {
  return (
    <FormField {...words}>
      {({ id, ...control }) => (
        <div
          {...control}
          id={id}
          role="radiogroup"
          className="grid justify-items-start gap-3 py-1 pointer-coarse:gap-0 pointer-coarse:py-0"
        >
          {options.map((option) => (
            <label
              key={option.value}
              className={classes(
                'relative inline-flex gap-2.5 text-sm has-disabled:opacity-50 pointer-coarse:min-h-11',
                option.note ? 'items-start pointer-coarse:py-1.5' : 'items-center',
              )}
            >
              <input
                type="radio"
                name={id}
                value={option.value}
                checked={option.value === value}
                disabled={disabled || option.disabled}
                onChange={() => onChange(option.value)}
                aria-describedby={option.note ? `${id}-${option.value}` : undefined}
                className={classes(
                  'inline-flex size-4 shrink-0 appearance-none items-center justify-center rounded-full border bg-card before:size-1.5 before:rounded-full checked:border-primary checked:bg-primary checked:before:bg-primary-foreground',
                  words.problem ? 'border-destructive' : 'border-input',
                  Boolean(option.note) && 'mt-0.5',
                )}
              />
              <span>
                {option.label}
                {option.note && (
                  <span id={`${id}-${option.value}`} className="block text-xs text-muted-foreground">
                    {option.note}
                  </span>
                )}
              </span>
            </label>
          ))}
        </div>
      )}
    </FormField>
  )
}
