import type { ComponentProps, ReactNode } from 'react'
import { classes } from './classes'
import { fieldBox, type FieldSize } from './fieldBox'

type Props = Omit<ComponentProps<'input'>, 'size' | 'className' | 'prefix' | 'value' | 'onChange'> & {
  value: string
  onChange: (value: string) => void
  size?: FieldSize
  /** The quiet form of inspectors. */
  inset?: boolean
  prefix?: ReactNode
  suffix?: ReactNode
}

/** The bare field, for the parts of the kit; screens use `TextField`. */
export function Input({ value, onChange, size, inset, prefix, suffix, ...input }: Props) {
  return (
    <label htmlFor={input.id} className={classes(fieldBox(size, inset), 'has-[input:disabled]:opacity-50')}>
      {prefix && <span className="flex shrink-0 items-center text-subtle-foreground empty:hidden">{prefix}</span>}
      <input
        {...input}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        className="h-full w-full min-w-0 flex-1 appearance-none bg-transparent outline-none rtl:text-right rtl:[unicode-bidi:plaintext] [&::-webkit-search-cancel-button]:hidden"
      />
      {suffix && <span className="flex shrink-0 items-center text-subtle-foreground">{suffix}</span>}
    </label>
  )
}
