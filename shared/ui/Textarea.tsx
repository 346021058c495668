import type { ComponentProps } from 'react'
import { classes } from './classes'
import { fieldEdge, type FieldSize } from './fieldBox'
import { FormField, type FieldWords } from './FormField'

type Props = FieldWords &
  Omit<ComponentProps<'textarea'>, 'id' | 'required' | 'className' | 'value' | 'onChange' | 'rows'> & {
    value: string
    onChange: (value: string) => void
    size?: FieldSize
    /** Lines shown when it is empty; it grows with the text. */
    rows?: number
  }

/** An invisible copy of the text in the same grid cell gives the field its height. */
const cell =
  'col-start-1 row-start-1 min-w-0 px-2.5 py-1.5 wrap-anywhere whitespace-pre-wrap rtl:text-right rtl:[unicode-bidi:plaintext]'

export function Textarea({
  label,
  hideLabel,
  help,
  problem,
  required,
  value,
  onChange,
  size,
  rows = 3,
  ...rest
}: Props) {
  return (
    <FormField {...{ label, hideLabel, help, problem, required }}>
      {(control) => (
        <div className={classes('grid max-h-80 overflow-y-auto has-disabled:opacity-50', fieldEdge(size))}>
          <span aria-hidden className={classes(cell, 'invisible')}>
            {value}{' '}
          </span>
          <textarea
            {...control}
            {...rest}
            rows={rows}
            value={value}
            onChange={(event) => onChange(event.target.value)}
            className={classes(cell, 'resize-none overflow-hidden bg-transparent outline-none')}
          />
        </div>
      )}
    </FormField>
  )
}
