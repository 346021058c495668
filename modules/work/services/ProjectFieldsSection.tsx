import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { writeDay } from '~/shared/ui/days'
import { Property } from '~/shared/ui/Property'
import { CustomFieldInput, type FieldValue, type ProjectCustomField } from './CustomFieldInput'

export const projectFieldsQuery = (projectId: string) => ({
  queryKey: ['project-custom-fields', projectId],
  queryFn: async ({ signal }: { signal: AbortSignal }) => {
    const { data } = await backendClient
      .from('project_custom_fields')
      .select('id, field_key, field_label, field_type, options, is_required')
      .eq('project_id', projectId)
      .order('sort_order')
      .abortSignal(signal)
      .throwOnError()
    return data as ProjectCustomField[]
  },
  staleTime: 60_000,
})

type Props = {
  fields: ProjectCustomField[]
  values: Json
  /** Gets the one field that was changed. */
  onSave?: (values: Record<string, FieldValue>) => Promise<unknown>
}

/** What a project wants to know of its tasks besides the usual. */
export function ProjectFieldsSection({ fields, values, onSave }: Props) {
  const { t, i18n } = useTranslation('common')
  const held = jsonObject(values)
  const show = (field: ProjectCustomField, value: FieldValue) => {
    if (field.field_type === 'boolean') return value ? t('work:yes', 'Yes') : t('work:no', 'No')
    if (field.field_type === 'date' && value) return writeDay(String(value), i18n.language)
    return field.options?.find((option) => option.value === value)?.label ?? String(value ?? '')
  }
  return fields.map((field) => (
    <Property<FieldValue>
      key={field.id}
      label={field.is_required ? `${field.field_label} *` : field.field_label}
      value={(held[field.field_key] as FieldValue) ?? null}
      show={(value) => show(field, value)}
      savesAtOnce={['select', 'boolean', 'date'].includes(field.field_type)}
      onSave={onSave && ((value) => saveOutcome(onSave({ [field.field_key]: value })))}
      edit={({ value, onChange, problem }) => (
        <CustomFieldInput field={field} value={value} onChangeValue={onChange} problem={problem} hideLabel size="sm" />
      )}
    />
  ))
}
