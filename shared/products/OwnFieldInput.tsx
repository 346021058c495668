import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { OwnField } from './ownFields'

type Value = NonNullable<OwnField['value']> | null
type Props = {
  field: OwnField
  label: string
  hideLabel?: boolean
  problem?: string
  size?: 'sm'
  value: Value
  onChange: (value: Value) => void
}

/** The field in which the value of an own field is given, as its type asks. */
export function OwnFieldInput({ field, value, onChange, ...look }: Props) {
  const { t } = useTranslation('products')
  const text = typeof value === 'string' ? value : ''
  if (field.type === 'number') {
    return <NumberField {...look} decimals={6} value={typeof value === 'number' ? value : null} onChange={onChange} />
  }
  if (field.type === 'date') return <DatePicker {...look} value={text || null} onChange={onChange} />
  if (field.type === 'yes_no') {
    return (
      <span className="flex min-h-8 items-center">
        <Checkbox
          label={look.hideLabel ? t('own.yes', 'Yes') : look.label}
          value={value === true}
          onChange={onChange}
        />
      </span>
    )
  }
  if (field.type === 'choice') {
    const options = (field.options ?? []).map((option) => ({ value: option, label: option }))
    return <Select {...look} options={options} value={text || null} onChange={onChange} />
  }
  if (field.type === 'long_text') return <Textarea {...look} value={text} onChange={onChange} />
  return (
    <TextField
      {...look}
      type={field.type === 'link' ? 'url' : 'text'}
      autoComplete="off"
      value={text}
      onChange={onChange}
    />
  )
}
