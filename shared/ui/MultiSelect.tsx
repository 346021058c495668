import type { OptionFieldLook } from './OptionField'
import type { Option } from './options'
import { OptionTagsField } from './OptionTagsField'
import type { SearchRules } from './useOptionSearch'

type Props<Value extends string> = Omit<OptionFieldLook, 'inset'> &
  Omit<SearchRules, 'options'> & {
    options: Option<Value>[]
    value: Value[]
    onChange: (value: Value[]) => void
  }

/** Several of many, in the order in which they were chosen. */
export function MultiSelect<Value extends string>({ options, value, onChange, ...field }: Props<Value>) {
  const find = (wanted: string[]) => wanted.flatMap((one) => options.find((option) => option.value === one) ?? [])
  return (
    <OptionTagsField
      {...field}
      options={options}
      chosen={find(value)}
      onChoose={(chosen) => onChange(find(chosen.map((option) => option.value)).map((option) => option.value))}
    />
  )
}
