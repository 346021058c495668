import { OptionField, type OptionFieldLook } from './OptionField'
import type { Option } from './options'
import type { SearchRules } from './useOptionSearch'

type Props<Value extends string> = OptionFieldLook &
  Omit<SearchRules, 'options'> & {
    options: Option<Value>[]
    value: Value | null | undefined
    onChange: (value: Value | null) => void
  }

/** One of many, found by typing. For records that the server searches, use `RecordPicker`. */
export function Combobox<Value extends string>({ options, value, onChange, ...field }: Props<Value>) {
  const find = (wanted: string | null | undefined) => options.find((option) => option.value === wanted)
  return (
    <OptionField
      {...field}
      options={options}
      chosen={find(value)}
      onChoose={(option) => onChange(find(option?.value)?.value ?? null)}
    />
  )
}
