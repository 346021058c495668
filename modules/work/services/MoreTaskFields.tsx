import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { taskWorkflowsQuery } from '~/shared/flow/tasks/projectTasksData'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { CustomFieldInput } from './CustomFieldInput'
import { GroupPicker } from '~/shared/people/GroupPicker'
import { findLinkable } from './linkedContentData'
import { projectFieldsQuery } from './ProjectFieldsSection'
import { searchLinkableTasks } from './taskDetailsData'
import type { TaskDraft } from './taskDraft'
import { usePriorities } from '~/shared/flow/tasks/usePriorities'

type Props = { draft: TaskDraft; set: (values: Partial<TaskDraft>) => void }

/** What a new task can say beyond who does it until when. */
export function MoreTaskFields({ draft, set }: Props) {
  const { t } = useTranslation('work')
  const workspaceId = useWorkspaceId()
  const people = useWorkspacePeople()
  const priorities = usePriorities()
  const { data: workflows = [] } = useQuery(taskWorkflowsQuery(workspaceId))
  const { data: fields = [] } = useQuery({
    ...projectFieldsQuery(draft.project ?? ''),
    enabled: draft.project !== null,
  })
  return (
    <>
      <div className="sm:col-span-2">
        <Textarea
          label={t('description', 'Description')}
          placeholder={t('hint.description', 'Add details…')}
          value={draft.description}
          onChange={(description) => set({ description })}
        />
      </div>
      <Select
        label={t('priority', 'Priority')}
        options={priorities}
        value={draft.priority}
        onChange={(priority) => set({ priority })}
      />
      <PersonPicker
        label={t('approver', 'Approver')}
        placeholder={t('hint.approver', 'Select approver…')}
        people={people}
        value={draft.approver}
        onChange={(approver) => set({ approver })}
      />
      <div className="sm:col-span-2">
        <TagInput
          label={t('tags', 'Tags')}
          placeholder={t('hint.tag', 'Add tag…')}
          value={draft.tags}
          onChange={(tags) => set({ tags })}
        />
      </div>
      <GroupPicker label={t('groups', 'Groups')} value={draft.groups} onChange={(chosen) => set({ groups: chosen })} />
      <RecordPicker
        label={t('linked.anything', 'File, page or campaign')}
        value={draft.content}
        onChange={(content) => set({ content })}
        find={(text, signal) => findLinkable(workspaceId, text, signal)}
      />
      <div className="sm:col-span-2">
        <RecordPicker
          multiple
          label={t('blockedBy', 'Blocked by')}
          placeholder={t('hint.blockers', 'Search tasks by name or ID…')}
          value={draft.blockers}
          onChange={(blockers) => set({ blockers })}
          find={(text, signal) => searchLinkableTasks({ workspaceId, text, without: draft.id, workflows, signal })}
        />
      </div>
      {fields.map((field) => (
        <CustomFieldInput
          key={field.id}
          field={field}
          value={draft.fields[field.field_key] ?? null}
          onChangeValue={(value) => set({ fields: { ...draft.fields, [field.field_key]: value } })}
        />
      ))}
      <div className="grid gap-3 sm:col-span-2">
        <Switch
          label={t('reminders', 'Remind before it is due')}
          value={draft.reminders_enabled}
          onChange={(reminders_enabled) => set({ reminders_enabled })}
        />
        <Switch
          label={t('notifyEmail', 'Tell people by email, too')}
          value={draft.notify_email_enabled}
          onChange={(notify_email_enabled) => set({ notify_email_enabled })}
        />
        <Switch
          label={t('isPrivate', 'Visible only to the people named in it')}
          value={draft.is_private}
          onChange={(is_private) => set({ is_private })}
        />
      </div>
    </>
  )
}
