import { useRef, type KeyboardEvent } from 'react'
import { classes } from './classes'
import { FormField, type FieldWords } from './FormField'
import type { Option } from './options'

type Props<Value extends string> = FieldWords & {
  options: Option<Value>[]
  value: Value | null | undefined
  onChange: (value: Value) => void
  size?: 'sm' | 'md'
  disabled?: boolean
  /** Phones show the icons alone. */
  isShortOnPhones?: boolean
  /** The icons alone everywhere; pointing at one names it. */
  isIconsOnly?: boolean
  /** Over the whole width, in equal parts. */
  isWide?: boolean
}

const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1, ArrowRight: 1, ArrowLeft: -1 }

/** A choice among two to five, all of them in view. */
export function SegmentedRadioGroup<Value extends string>({
  options,
  value,
  onChange,
  size = 'md',
  disabled,
  isShortOnPhones,
  isIconsOnly,
  isWide,
  ...words
}: Props<Value>) {
  const group = useRef<HTMLDivElement>(null)
  const chosen = options.findIndex((option) => option.value === value)

  const move = (event: KeyboardEvent<HTMLDivElement>) => {
    let step = steps[event.key]
    if (!step || disabled) return
    event.preventDefault()
    const isMirrored = getComputedStyle(event.currentTarget).direction === 'rtl'
    if (isMirrored && event.key !== 'ArrowDown' && event.key !== 'ArrowUp') step = -step
    const from = chosen === -1 && step === -1 ? 0 : chosen
    const next = (from + step + options.length) % options.length
    const option = options[next]
    if (!option) return
    onChange(option.value)
    group.current?.querySelectorAll('button')[next]?.focus()
  }

  return (
    <FormField {...words}>
      {(control) => (
        <div
          {...control}
          ref={group}
          role="radiogroup"
          tabIndex={-1}
          onKeyDown={move}
          className={classes(
            'inline-flex max-w-full min-w-0 shrink-0 items-center rounded-md bg-muted p-0.5',
            isWide ? 'w-full' : 'justify-self-start',
            size === 'sm' ? 'h-7' : 'h-8',
          )}
        >
          {options.map(({ value: own, label, icon: Icon, disabled: isOff }, index) => (
            <button
              key={own}
              type="button"
              role="radio"
              aria-checked={index === chosen}
              tabIndex={index === Math.max(chosen, 0) ? 0 : -1}
              disabled={disabled || isOff}
              title={isShortOnPhones || isIconsOnly ? label : undefined}
              onClick={() => onChange(own)}
              className={classes(
                'touch-target relative inline-flex h-full min-w-0 items-center gap-1.5 rounded-sm text-sm font-medium whitespace-nowrap disabled:opacity-50',
                size === 'sm' ? 'px-2' : 'px-2.5',
                isWide && 'flex-1 justify-center',
                index === chosen
                  ? 'bg-raised text-foreground shadow-sm'
                  : 'text-muted-foreground hover:text-foreground',
              )}
            >
              {Icon && <Icon size={16} aria-hidden />}
              <span className={isIconsOnly ? 'sr-only' : isShortOnPhones ? 'max-sm:sr-only' : 'truncate'}>{label}</span>
            </button>
          ))}
        </div>
      )}
    </FormField>
  )
}
