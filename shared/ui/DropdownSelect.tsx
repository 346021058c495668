import { colon } from '~/packages/core/languages/colon'
import { ChevronDown, type LucideIcon } from 'lucide-react'
import { inLine } from '~/packages/core/languages/inLine'
import { Button } from './Button'
import { classes } from './classes'
import { DropdownMenu } from './DropdownMenu'
import type { Option } from './options'

type Props<Value extends string> = {
  /** What is chosen, for screen readers. */
  label: string
  options: Option<Value>[]
  value: Value | null | undefined
  onChange: (value: Value) => void
  icon?: LucideIcon
  /** There is only one, or nothing is left out: on phones the icon stands alone, as the title needs the room. */
  isObvious?: boolean
  disabled?: boolean
  align?: 'start' | 'center' | 'end'
}

/** A small choice in a header, such as the span of a chart. In forms use `Select`. */
export function DropdownSelect<Value extends string>({
  label,
  options,
  value,
  onChange,
  icon,
  isObvious,
  disabled,
  align = 'end',
}: Props<Value>) {
  const chosen = options.find((option) => option.value === value) ?? options[0]
  return (
    <DropdownMenu
      align={align}
      trigger={
        <Button
          size="sm"
          icon={icon}
          trailingIcon={ChevronDown}
          disabled={disabled}
          aria-label={`${label}${colon()}${chosen?.label}`}
        >
          <span className={classes(icon && 'max-w-48 truncate max-sm:max-w-40', isObvious && 'max-sm:hidden')}>
            {chosen && inLine(chosen.label)}
          </span>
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
