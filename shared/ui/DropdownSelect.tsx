import { ChevronDown } from 'lucide-react'
import { Button } from './Button'
import { DropdownMenu } from './DropdownMenu'
import type { Option } from './options'

type Props<Value extends string> = {
  /** What is chosen, for screen readers. */
  label: string
  options: Option<Value>[]
  value: Value | null | undefined
  onChange: (value: Value) => void
  disabled?: boolean
  align?: 'start' | 'center' | 'end'
}

/** A small choice in a header, such as the span of a chart. In forms use `Select`. */
export function DropdownSelect<Value extends string>({
  label,
  options,
  value,
  onChange,
  disabled,
  align = 'end',
}: Props<Value>) {
  const chosen = options.find((option) => option.value === value) ?? options[0]
  return (
    <DropdownMenu
      align={align}
      trigger={
        <Button size="sm" trailingIcon={ChevronDown} disabled={disabled} aria-label={`${label}: ${chosen?.label}`}>
          {chosen?.label}
        </Button>
      }
      entries={options.map((option) => ({
        label: option.label,
        icon: option.icon,
        disabled: option.disabled,
        checked: option === chosen,
        onSelect: () => onChange(option.value),
      }))}
    />
  )
}
