import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFieldTypes } from '~/modules/work/services/useFieldTypes'
import { usePriorities } from '~/shared/flow/tasks/usePriorities'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { FormSection } from '~/shared/ui/FormSection'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { fieldDraft, hoursOf, storedFields, typeDraft, type FieldDraft, type Span } from './requestTypeForm'
import { requestTypesQuery, type RequestType } from './requestsData'

/** What people can ask for, and what each kind wants to know. */
export function RequestTypesEditor() {
  const { t } = useTranslation('work')
  const { isAdmin } = useUserRole()
  const { data: types = [] } = useQuery(requestTypesQuery(useWorkspaceId()))
  const [edited, setEdited] = useState<RequestType | 'new'>()
  return (
    <FormSection
      columns={1}
      title={t('requests.types', 'Kinds of requests')}
      text={t('requests.typesText', 'What people can ask for, how soon they hear back, and what you have to know')}
    >
      <ul>
        {types.map((type) => (
          <li key={type.id} className="flex h-10 items-center gap-2 border-b text-sm">
            <span className="min-w-0 truncate">{type.name}</span>
            {type.requires_approval && <Tag color="amber">{t('settings.needsApproval', 'Needs approval')}</Tag>}
            {!type.is_active && <Tag>{t('requests.inactive', 'Not offered')}</Tag>}
            <span className="flex-1" />
            {isAdmin && (
              <IconButton
                icon={Pencil}
                size="sm"
                label={t('requests.editType', 'Edit {{name}}', { name: type.name })}
                onClick={() => setEdited(type)}
              />
            )}
          </li>
        ))}
      </ul>
      {isAdmin && (
        <div>
          <Button icon={Plus} onClick={() => setEdited('new')}>
            {t('requests.newType', 'New kind')}
          </Button>
        </div>
      )}
      {edited && <TypeDialog type={edited === 'new' ? undefined : edited} onClose={() => setEdited(undefined)} />}
    </FormSection>
  )
}

function TypeDialog({ type, onClose }: { type?: RequestType; onClose: () => void }) {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  const priorities = usePriorities()
  const [draft, setDraft] = useState(() => typeDraft(type))
  const [isTried, setTried] = useState(false)
  const set = (values: Partial<typeof draft>) => setDraft((before) => ({ ...before, ...values }))
  const save = useMutation({
    mutationFn: async () => {
      const p_type = {
        id: draft.id,
        workspace_id,
        name: draft.name.trim(),
        description: draft.description.trim() || null,
        default_priority: draft.priority,
        requires_approval: draft.requiresApproval,
        sla_response_hours: hoursOf(draft.response, draft.businessHours),
        sla_resolution_hours: hoursOf(draft.resolution, draft.businessHours),
        business_hours_only: draft.businessHours,
        is_active: draft.isActive,
      }
      await backendClient.rpc('save_request_type', { p_type, p_fields: storedFields(draft.fields) }).throwOnError()
    },
    onSuccess: onClose,
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['request-types'] }),
    meta: { failureTitle: t('requests.typeNotSaved', 'This kind of request could not be saved') },
  })
  const changeField = (changed: FieldDraft) =>
    set({ fields: draft.fields.map((field) => (field.id === changed.id ? changed : field)) })
  return (
    <Dialog
      title={type ? t('requests.editKind', 'Edit kind') : t('requests.newType', 'New kind')}
      onClose={onClose}
      action={{
        label: t('save', 'Save'),
        loading: save.isPending,
        onClick: () => {
          setTried(true)
          if (draft.name.trim()) save.mutate()
        },
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField
          required
          label={t('projectName', 'Name')}
          value={draft.name}
          onChange={(name) => set({ name })}
          problem={isTried && !draft.name.trim() ? t('common:i18n.nameIsRequired', 'Name is required') : undefined}
        />
        <Select
          label={t('priority', 'Priority')}
          options={priorities}
          value={draft.priority}
          onChange={(priority) => set({ priority })}
        />
        <div className="sm:col-span-2">
          <Textarea
            rows={2}
            label={t('description', 'Description')}
            value={draft.description}
            onChange={(description) => set({ description })}
          />
        </div>
        <SpanField
          label={t('requests.answerIn', 'First answer within')}
          span={draft.response}
          onChange={(response) => set({ response })}
        />
        <SpanField
          label={t('requests.doneIn', 'Done within')}
          span={draft.resolution}
          onChange={(resolution) => set({ resolution })}
        />
        <div className="grid gap-3 sm:col-span-2">
          <Switch
            label={t('requests.businessHours', 'Count working hours only')}
            help={t('requests.businessHoursHelp', 'Monday to Friday, 9 to 17')}
            value={draft.businessHours}
            onChange={(businessHours) => set({ businessHours })}
          />
          <Switch
            label={t('settings.needsApproval', 'Needs approval')}
            value={draft.requiresApproval}
            onChange={(requiresApproval) => set({ requiresApproval })}
          />
          <Switch
            label={t('requests.isOffered', 'People can choose it')}
            value={draft.isActive}
            onChange={(isActive) => set({ isActive })}
          />
        </div>
        <fieldset className="grid gap-3 sm:col-span-2">
          <legend className="mb-2 text-sm font-medium">{t('requests.fields', 'Custom fields')}</legend>
          {draft.fields.map((field) => (
            <FieldRow
              key={field.id}
              field={field}
              onChange={changeField}
              onRemove={() => set({ fields: draft.fields.filter((one) => one !== field) })}
            />
          ))}
          <div>
            <Button size="sm" icon={Plus} onClick={() => set({ fields: [...draft.fields, fieldDraft()] })}>
              {t('settings.newField', 'New Field')}
            </Button>
          </div>
        </fieldset>
      </div>
    </Dialog>
  )
}

function SpanField({ label, span, onChange }: { label: string; span: Span; onChange: (span: Span) => void }) {
  const { t } = useTranslation('work')
  return (
    <div className="grid grid-cols-[1fr_7rem] items-end gap-2">
      <NumberField label={label} min={0} value={span.value} onChange={(value) => onChange({ ...span, value })} />
      <Select
        hideLabel
        label={t('requests.unit', 'Unit')}
        options={[
          { value: 'hours', label: t('requests.hours', 'Hours') },
          { value: 'days', label: t('requests.days', 'Days') },
        ]}
        value={span.unit}
        onChange={(unit) => onChange({ ...span, unit })}
      />
    </div>
  )
}

type FieldProps = { field: FieldDraft; onChange: (field: FieldDraft) => void; onRemove: () => void }

function FieldRow({ field, onChange, onRemove }: FieldProps) {
  const { t } = useTranslation('work')
  const types = useFieldTypes()
  return (
    <div className="grid gap-2 border-b pb-3">
      <div className="grid grid-cols-[1fr_8rem_auto] items-end gap-2">
        <TextField
          label={t('requests.fieldName', 'Field')}
          value={field.label}
          onChange={(label) => onChange({ ...field, label })}
        />
        <Select
          label={t('settings.fieldType', 'Kind')}
          options={types}
          value={field.type}
          onChange={(type) => onChange({ ...field, type })}
        />
        <IconButton
          icon={Trash2}
          label={t('settings.deleteField', 'Delete {{label}}', { label: field.label })}
          onClick={onRemove}
        />
      </div>
      {field.type === 'select' && (
        <TextField
          label={t('settings.choices', 'Choices')}
          help={t('requests.choicesHelp', 'Separated by commas')}
          value={field.options}
          onChange={(options) => onChange({ ...field, options })}
        />
      )}
      <Switch
        label={t('settings.required', 'Should be filled in')}
        value={field.isRequired}
        onChange={(isRequired) => onChange({ ...field, isRequired })}
      />
    </div>
  )
}
