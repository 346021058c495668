import type { ComponentProps, ReactNode } from 'react'
import { classes } from './classes'

export type InputSize = 'sm' | 'md' | 'lg'

type Props = Omit<ComponentProps<'input'>, 'size' | 'className' | 'prefix' | 'value' | 'onChange'> & {
  value: string
  onChange: (value: string) => void
  size?: InputSize
  prefix?: ReactNode
  suffix?: ReactNode
}

const sizes: Record<InputSize, string> = {
  sm: 'h-7 px-2 text-sm',
  md: 'h-8 px-2.5 text-sm',
  lg: 'h-10 px-3 text-base',
}

export const fieldEdge =
  'rounded-md border border-input/70 bg-card shadow-xs focus-within:border-primary focus-within:outline-2 focus-within:outline-primary/25 has-aria-invalid:border-destructive'

export function Input({ value, onChange, size = 'md', prefix, suffix, ...input }: Props) {
  return (
    <span className={classes('flex items-center gap-2', fieldEdge, sizes[size])}>
      {prefix && <span className="shrink-0 text-subtle-foreground">{prefix}</span>}
      <input
        {...input}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        className="h-full min-w-0 flex-1 bg-transparent outline-none disabled:opacity-50"
      />
      {suffix && <span className="shrink-0 text-subtle-foreground">{suffix}</span>}
    </span>
  )
}
