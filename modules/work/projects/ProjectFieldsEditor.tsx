import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ProjectCustomField } from '~/modules/work/services/CustomFieldInput'
import { projectFieldsQuery } from '~/modules/work/services/ProjectFieldsSection'
import { projectsQuery } from '~/shared/flow/projects/projectsData'
import { useFieldTypes } from '~/modules/work/services/useFieldTypes'
import { StatusMark } from '~/shared/flow/projects/StatusMark'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'

const emptyField = { label: '', type: 'text', options: [] as string[], isRequired: false }
type Draft = typeof emptyField & {
  /** The one that is changed; without it a new one is made. */
  field?: ProjectCustomField
}

/** The fields of one project at a time. */
export function ProjectFieldsEditor({ canEdit }: { canEdit: boolean }) {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  const { data: projects = [] } = useQuery(projectsQuery(workspace_id))
  const [chosen, setChosen] = useState<string>()
  const [draft, setDraft] = useState<Draft>()
  const project_id = chosen ?? projects[0]?.id ?? ''
  const { data: fields = [] } = useQuery({ ...projectFieldsQuery(project_id), enabled: project_id !== '' })
  const types = useFieldTypes()
  const onSettled = () => queryClient.invalidateQueries({ queryKey: ['project-custom-fields'] })
  const meta = { failureTitle: t('settings.fieldNotSaved', 'The field could not be saved') }
  const save = useMutation({
    mutationFn: async ({ field, label, type, options, isRequired }: Draft) => {
      const choices = options.map(
        (option) => field?.options?.find((one) => one.label === option) ?? { value: option, label: option },
      )
      const values = {
        field_label: label.trim(),
        field_type: type,
        options: type === 'select' ? choices : null,
        is_required: isRequired,
      }
      if (field) return changeRow('project_custom_fields', field.id, values)
      const field_key = `field_${crypto.randomUUID().slice(0, 8)}`
      const row = { ...values, workspace_id, project_id, field_key, sort_order: fields.length }
      await backendClient.from('project_custom_fields').insert(row).throwOnError()
    },
    onSuccess: () => setDraft(undefined),
    onSettled,
    meta,
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('project_custom_fields', id),
    onSettled,
    meta,
  })
  const askToDelete = async ({ id, field_label: name }: ProjectCustomField) => {
    const isSure = await askToConfirm({
      title: t('settings.deleteWorkflow', 'Delete “{{name}}”?', { name }),
      text: t('settings.deleteFieldText', 'Tasks no longer show what was filled in'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate(id)
  }
  const set = (values: Partial<Draft>) => setDraft((before) => ({ ...emptyField, ...before, ...values }))
  const edit = (field: ProjectCustomField) =>
    setDraft({
      field,
      label: field.field_label,
      type: field.field_type,
      options: field.options?.map(({ label }) => label) ?? [],
      isRequired: field.is_required,
    })
  return (
    <div className="grid gap-3">
      <Select
        label={t('project', 'Project')}
        options={projects.map(({ id, name, color }) => ({
          value: id,
          label: name,
          mark: <StatusMark color={color} />,
        }))}
        value={project_id}
        onChange={setChosen}
      />
      <ul>
        {fields.map((field) => (
          <li key={field.id} className="flex h-10 items-center gap-3 border-b text-sm">
            <span className="min-w-0 flex-1 truncate">
              {field.field_label}
              {field.is_required && ' *'}
            </span>
            <span className="text-muted-foreground">
              {(types.find(({ value }) => value === field.field_type) ?? types[0])?.label}
            </span>
            {canEdit && (
              <IconButton
                icon={Pencil}
                size="sm"
                label={t('common:edit', 'Edit {{label}}', { label: field.field_label })}
                onClick={() => edit(field)}
              />
            )}
            {canEdit && (
              <IconButton
                icon={Trash2}
                size="sm"
                label={t('settings.deleteField', 'Delete {{label}}', { label: field.field_label })}
                onClick={() => void askToDelete(field)}
              />
            )}
          </li>
        ))}
      </ul>
      {canEdit && project_id && (
        <div>
          <Button icon={Plus} onClick={() => setDraft(emptyField)}>
            {t('settings.newField', 'New Field')}
          </Button>
        </div>
      )}
      {draft && (
        <Dialog
          size="sm"
          title={draft.field ? draft.field.field_label : t('settings.newField', 'New Field')}
          onClose={() => setDraft(undefined)}
          action={{
            label: draft.field ? t('save', 'Save') : t('common:createAlone', 'Create'),
            loading: save.isPending,
            disabled: !draft.label.trim(),
            onClick: () => save.mutate(draft),
          }}
        >
          <div className="grid gap-4">
            <TextField
              required
              label={t('projectName', 'Name')}
              value={draft.label}
              onChange={(label) => set({ label })}
            />
            <Select
              label={t('settings.fieldType', 'Kind')}
              options={types}
              disabled={draft.field !== undefined}
              value={draft.type}
              onChange={(type) => set({ type })}
            />
            {draft.type === 'select' && (
              <TagInput
                label={t('settings.choices', 'Choices')}
                value={draft.options}
                onChange={(options) => set({ options })}
              />
            )}
            <Switch
              label={t('settings.required', 'Should be filled in')}
              value={draft.isRequired}
              onChange={(isRequired) => set({ isRequired })}
            />
          </div>
        </Dialog>
      )}
    </div>
  )
}
