import { ChevronDown } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CustomFieldInput, type FieldValue, type ProjectCustomField } from '~/modules/work/services/CustomFieldInput'
import type { Json } from '~/packages/db/database.types'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'

export type RequestField = {
  field_name: string
  field_label: string
  field_type: string
  /** What can be chosen, as texts. */
  options_json: Json
  is_required: boolean
}

/** A field of a request, as the fields of projects are. */
export const asCustomField = (field: RequestField): ProjectCustomField => ({
  id: field.field_name,
  field_key: field.field_name,
  field_label: field.field_label,
  field_type: field.field_type,
  options: Array.isArray(field.options_json)
    ? field.options_json.flatMap((option) => (typeof option === 'string' ? { value: option, label: option } : []))
    : null,
  is_required: field.is_required,
})

type Props = {
  fields: RequestField[]
  values: Record<string, FieldValue>
  onChange: (values: Record<string, FieldValue>) => void
  /** Required ones that are still empty say so. */
  problemOf: (field: RequestField) => string | undefined
}

/** What a kind of request wants to know. Of many fields those that may stay empty wait behind a button. */
export function RequestFormFields({ fields, values, onChange, problemOf }: Props) {
  const { t } = useTranslation('work')
  const [isOpen, setOpen] = useState(false)
  const isLong = fields.length >= 5
  const folded = isLong ? fields.filter(({ is_required }) => !is_required) : []
  const draw = (field: RequestField) => (
    <div key={field.field_name} className={classes(field.field_type === 'textarea' && 'sm:col-span-2')}>
      <CustomFieldInput
        field={asCustomField(field)}
        value={values[field.field_name] ?? null}
        onChangeValue={(value) => onChange({ ...values, [field.field_name]: value })}
        problem={problemOf(field)}
      />
    </div>
  )
  return (
    <>
      {fields.filter((field) => !folded.includes(field)).map(draw)}
      {folded.length > 0 && (
        <div className="sm:col-span-2">
          <Button variant="ghost" size="sm" icon={ChevronDown} aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
            {t('requests.advanced', 'Advanced fields ({{number}})', { number: folded.length })}
          </Button>
        </div>
      )}
      {isOpen && folded.map(draw)}
    </>
  )
}
