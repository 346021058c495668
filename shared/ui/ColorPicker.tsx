import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { classes } from './classes'
import { fieldBox, type FieldSize } from './fieldBox'
import { FieldPopover } from './FieldPopover'
import { FormField, type FieldWords } from './FormField'
import { noColor } from './noColor'
import type { Option } from './options'

const ColorPanel = lazyPart(() => import('./ColorPanel').then((file) => file.ColorPanel))

type Props = FieldWords & {
  /** "#33483f" */
  value: string
  onChange: (color: string) => void
  /** Once a change is finished: for editors, which keep a history. */
  onCommit?: (color: string) => void
  /** The colours of the brand, by name; those of a group stand together behind all others. */
  swatches?: Option[]
  /** No other colour can be chosen. */
  onlySwatches?: boolean
  withOpacity?: boolean
  /** Offers red, green and blue, and hue, saturation and brightness as numbers. */
  withChannels?: boolean
  /** What having no colour is called, such as "No fill". The value is then empty. */
  none?: string
  size?: FieldSize
  /** Shows the colour alone, for toolbars. */
  onlySwatch?: boolean
  /** Says why there is no one colour to show: "Mixed". */
  placeholder?: string
  disabled?: boolean
}

export function ColorPicker({
  value,
  onChange,
  onCommit,
  swatches,
  onlySwatches,
  withOpacity,
  withChannels,
  none,
  size = 'md',
  onlySwatch,
  placeholder,
  disabled,
  ...words
}: Props) {
  const [isOpen, setOpen] = useState(false)
  const known = swatches?.find((swatch) => swatch.value.toLowerCase() === value.toLowerCase())?.label
  const name = known?.toLowerCase() === value.toLowerCase() ? undefined : known
  const isNone = none !== undefined && value === ''
  return (
    <FormField {...words}>
      {(control) => (
        <FieldPopover
          isOpen={isOpen}
          onClose={() => setOpen(false)}
          label={words.label}
          field={
            <button
              {...control}
              // The name holds the colour, too, as it can be read there.
              aria-labelledby={
                control['aria-labelledby']
                  ? `${control['aria-labelledby']} ${control.id}`
                  : onlySwatch
                    ? undefined
                    : `${control.id} ${control.id}-name ${control.id}-value`
              }
              aria-describedby={[control['aria-describedby'], `${control.id}-value`].filter(Boolean).join(' ')}
              type="button"
              aria-haspopup="dialog"
              aria-expanded={isOpen}
              disabled={disabled}
              onClick={() => setOpen(!isOpen)}
              className={classes(
                'disabled:opacity-50',
                onlySwatch
                  ? 'touch-target relative flex size-7 items-center justify-center rounded-md hover:bg-hover'
                  : classes(fieldBox(size), 'w-full text-start'),
              )}
            >
              <span
                style={{ background: placeholder || isNone ? undefined : value }}
                className={classes(
                  'size-4 shrink-0 ring-1 ring-foreground/15',
                  isNone && noColor,
                  onlySwatch ? 'rounded-full' : 'rounded-xs',
                )}
              />
              {!onlySwatch && !placeholder && name && (
                <span id={`${control.id}-name`} className="min-w-0 truncate">
                  {name}
                </span>
              )}
              <span
                id={`${control.id}-value`}
                dir="ltr"
                className={onlySwatch ? 'sr-only' : classes('tnum truncate', name && 'text-xs text-subtle-foreground')}
              >
                {placeholder ?? (isNone ? none : value.toUpperCase())}
              </span>
            </button>
          }
        >
          <Suspense fallback={<div className="h-60 w-60 animate-skeleton rounded-md bg-muted" />}>
            <ColorPanel
              {...{ value: value.toLowerCase(), onChange, onCommit, swatches, onlySwatches, withOpacity, withChannels }}
              none={none}
            />
          </Suspense>
        </FieldPopover>
      )}
    </FormField>
  )
}
