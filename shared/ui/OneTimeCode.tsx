import { plainDigits } from '~/packages/core/languages/plainDigits'
import { useState } from 'react'
import { classes } from './classes'
import { FormField, type FieldWords } from './FormField'

type Props = FieldWords & {
  value: string
  onChange: (value: string) => void
  /** Called with the whole code, typed or pasted. */
  onComplete?: (code: string) => void
  length?: number
  autoFocus?: boolean
  /** The code is being checked. */
  disabled?: boolean
  /** A PIN, which nobody who stands by should read. */
  isSecret?: boolean
}

/** One field under six drawn cells, so that pasting and the codes that phones offer simply work. */
export function OneTimeCode({
  value,
  onChange,
  onComplete,
  length = 6,
  autoFocus,
  disabled,
  isSecret,
  ...words
}: Props) {
  const [isFocused, setFocused] = useState(false)
  const change = (typed: string) => {
    const code = plainDigits(typed).replace(/\D/g, '').slice(0, length)
    if (code === value) return
    onChange(code)
    if (code.length === length) onComplete?.(code)
  }
  return (
    <FormField {...words}>
      {(control) => (
        <div dir="ltr" className={classes('relative flex gap-2 justify-self-start', disabled && 'opacity-50')}>
          {Array.from({ length }, (_, cell) => (
            <span
              key={cell}
              aria-hidden
              className={classes(
                'tnum flex h-12 w-10 items-center justify-center rounded-md border bg-card text-xl font-medium shadow-xs',
                words.problem ? 'border-destructive' : 'border-input/70',
                isFocused &&
                  cell === Math.min(value.length, length - 1) &&
                  'border-primary outline-2 outline-primary/25',
              )}
            >
              {isSecret && value[cell] ? '•' : value[cell]}
            </span>
          ))}
          <input
            {...control}
            type={isSecret ? 'password' : 'text'}
            value={value}
            onChange={(event) => change(event.target.value)}
            onFocus={() => setFocused(true)}
            onBlur={() => setFocused(false)}
            onSelect={({ currentTarget: field }) => field.setSelectionRange(value.length, value.length)}
            autoFocus={autoFocus}
            // A disabled field would lose the cursor, and with it what is typed after a wrong code.
            readOnly={disabled}
            inputMode="numeric"
            autoComplete={isSecret ? 'off' : 'one-time-code'}
            className="absolute inset-0 bg-transparent text-transparent caret-transparent outline-none selection:bg-transparent"
          />
        </div>
      )}
    </FormField>
  )
}
