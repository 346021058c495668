import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AttachmentsField } from '~/shared/flow/tasks/AttachmentsField'
import type { FieldValue } from '~/modules/work/services/CustomFieldInput'
import { useAttachments } from '~/shared/flow/tasks/useAttachments'
import { useImpacts, usePriorities } from '~/shared/flow/tasks/usePriorities'
import { useUserId } from '~/packages/core/identity/useUserId'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { RequestFormFields, type RequestField } from './RequestFormFields'
import { classifyRequestCategory, requestCategories, type RequestCategory } from './requests'
import { requestTypesQuery } from './requestsData'
import { useRequestChanges } from './useRequestChanges'

const empty = {
  title: '',
  description: '',
  type: null as string | null,
  category: null as RequestCategory | null,
  priority: null as string | null,
  impact: 'medium',
  day: null as string | null,
  tags: [] as string[],
  to: null as string | null,
  values: {} as Record<string, FieldValue>,
}

/** Asks colleagues for something. The kind says what they have to know, and who is asked unless one chooses somebody. */
export function NewRequestDialog({ onClose, onSent }: { onClose: () => void; onSent: (id: string) => void }) {
  const { t } = useTranslation('work')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const people = useWorkspacePeople()
  const { members } = useWorkspaceMembers()
  const priorities = usePriorities()
  const impacts = useImpacts()
  const today = useToday()
  const { data: types = [], isPending } = useQuery(requestTypesQuery(workspaceId))
  const { create } = useRequestChanges()
  const missing = t('requests.missing', 'This is needed')
  const isMissing = ({ field_name, is_required }: RequestField, values: typeof empty.values) =>
    is_required && [undefined, null, ''].includes(values[field_name] as null)
  const form = useForm(empty, ({ title, day, type: kind, values }) => ({
    title: !title.trim() && missing,
    day: day !== null && day < today && t('common:flow.taskDialog.dueDateInPast', 'Due date cannot be in the past.'),
    values: types.find(({ id }) => id === kind)?.fields.some((one) => isMissing(one, values)) && missing,
  }))
  const { values: draft, change: set, field } = form
  const type = types.find(({ id }) => id === draft.type)
  const offered = types.filter(({ is_active }) => is_active)
  const fields = type?.fields ?? []
  const category = draft.category ?? classifyRequestCategory(draft.title)
  const manager = members.find(({ user_id }) => user_id === userId)?.reports_to
  const managerName = members.find(({ user_id }) => user_id === manager)?.display_name

  const [place] = useState(() => `${workspaceId}/hub_work_requests/${crypto.randomUUID()}`)
  const attachments = useAttachments(place)

  async function send(id: string) {
    await create.mutateAsync({
      id,
      title: draft.title.trim(),
      description: draft.description.trim() || null,
      request_type_id: draft.type,
      priority: draft.priority,
      impact: draft.impact,
      due_at: draft.day,
      request_source: 'manual',
      assigned_to: draft.to,
      ai_metadata: { category, custom_fields: draft.values, tags: draft.tags, attachments: attachments.files },
    })
    // Without a connection there is nothing to open yet.
    if (onlineMonitor.online) onSent(id)
  }

  return (
    <CreateDialog
      title={t('requests.newTitle', 'New request')}
      action={t('requests.send', 'Send request')}
      onClose={onClose}
      isWaiting={attachments.isUploading}
      onAnother={() => {
        form.reset()
        attachments.clear()
      }}
      form={form}
      onCreate={send}
    >
      {!isPending && offered.length === 0 && (
        <p className="text-sm text-muted-foreground sm:col-span-2">
          {t(
            'requests.noTypes',
            'This workspace has no kinds of requests yet. Say what you need, and somebody takes it.',
          )}
        </p>
      )}
      {(isPending || offered.length > 0) && (
        <Select
          label={t('requests.type', 'Kind')}
          options={[
            ...offered.map(({ id, name }) => ({ value: id, label: name })),
            { value: '', label: t('requests.anyType', 'Something else') },
          ]}
          value={draft.type ?? ''}
          onChange={(next) => set({ type: next || null, values: {} })}
        />
      )}
      <PersonPicker
        {...field('to')}
        label={t('requests.to', 'To')}
        placeholder={managerName ?? t('requests.whoever', 'Whoever takes it')}
        people={people}
      />
      {type?.description && <p className="text-sm text-muted-foreground sm:col-span-2">{type.description}</p>}
      <div className="sm:col-span-2">
        <TextField {...field('title')} required label={t('requests.what', 'What do you need?')} />
      </div>
      <Textarea {...field('description')} label={t('description', 'Description')} />
      <RequestFormFields
        key={draft.type}
        fields={fields}
        values={draft.values}
        onChange={(values) => set({ values })}
        problemOf={(one) => (isMissing(one, draft.values) ? field('values').problem : undefined)}
      />
      <AttachmentsField label={t('requests.photo', 'Add a photo or file')} attachments={attachments} />
      <Select
        label={t('requests.category', 'Category')}
        help={draft.category === null ? t('requests.suggested', 'Suggested by what you wrote') : undefined}
        options={requestCategories.map(({ id, label }) => ({ value: id, label: t(label.key, label.english) }))}
        value={category}
        onChange={(next) => set({ category: next })}
      />
      <Select
        label={t('priority', 'Priority')}
        options={priorities}
        value={draft.priority ?? type?.default_priority ?? 'medium'}
        onChange={(priority) => set({ priority })}
      />
      <Select {...field('impact')} label={t('requests.impact', 'Impact')} options={impacts} />
      <DatePicker {...field('day', 'at once')} label={t('due', 'Due')} />
      <TagInput {...field('tags')} label={t('tags', 'Tags')} />
    </CreateDialog>
  )
}
