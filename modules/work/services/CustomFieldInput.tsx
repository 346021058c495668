import { inSentence } from '~/packages/core/languages/inSentence'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DatePicker } from '~/shared/ui/DatePicker'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

export type FieldValue = string | number | boolean | null

export type ProjectCustomField = {
  id: string
  field_key: string
  field_label: string
  /** textarea, number, select, boolean or date; any other one is a line of text. */
  field_type: string
  options: { value: string; label: string }[] | null
  is_required: boolean
}

type Props = {
  field: ProjectCustomField
  value: FieldValue
  onChangeValue: (value: FieldValue) => void
  problem?: string
  hideLabel?: boolean
  size?: 'sm'
}

export function CustomFieldInput({ field, value, onChangeValue, problem, hideLabel, size }: Props) {
  const { t } = useTranslation('work')
  const words = { label: field.field_label, required: field.is_required, problem, hideLabel }
  const label = inSentence(field.field_label)
  const enter = t('enterField', 'Enter {{label}}…', { label })
  const text = typeof value === 'string' ? value : ''
  switch (field.field_type) {
    case 'textarea':
      return <Textarea {...words} rows={3} placeholder={enter} value={text} onChange={onChangeValue} />
    case 'number':
      return (
        <NumberField
          {...words}
          size={size}
          decimals={6}
          placeholder={enter}
          value={typeof value === 'number' ? value : null}
          onChange={(number) => onChangeValue(number ?? '')}
        />
      )
    case 'select':
      return (
        <Select
          {...words}
          size={size}
          placeholder={t('selectField', 'Select {{label}}…', { label })}
          options={field.options ?? []}
          value={text}
          onChange={onChangeValue}
        />
      )
    case 'boolean':
      return (
        <Switch
          label={hideLabel ? (value ? t('work:yes', 'Yes') : t('work:no', 'No')) : field.field_label}
          value={value === true}
          onChange={onChangeValue}
        />
      )
    case 'date':
      return (
        <DatePicker
          {...words}
          size={size}
          placeholder={t('pickField', 'Pick {{label}}…', { label })}
          value={text || null}
          onChange={(day) => onChangeValue(day ?? '')}
        />
      )
    default:
      return <TextField {...words} size={size} placeholder={enter} value={text} onChange={onChangeValue} />
  }
}
