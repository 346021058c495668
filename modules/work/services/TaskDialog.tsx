import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { CompanyPicker } from '~/modules/growth/services/CompanyPicker'
import { ContactPicker } from '~/modules/growth/services/ContactPicker'
import { pickedCompanyId } from '~/modules/growth/services/pickedCompany'
import { useCaller } from '~/shared/records/useCaller'
import { DealPicker } from '~/modules/growth/services/DealPicker'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { dueColumns, ownTimeZone } from '~/shared/flow/tasks/dueTime'
import type { ProjectTask } from '~/shared/flow/tasks/projectTask'
import { taskWorkflowsQuery } from '~/shared/flow/tasks/projectTasksData'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import type { Option } from '~/shared/ui/options'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { TimeField } from '~/shared/ui/TimeField'
import { useToday } from '~/shared/ui/useToday'
import { AssigneeLeave } from './AssigneeLeave'
import { CustomFieldInput, type FieldValue } from './CustomFieldInput'
import { projectFieldsQuery } from './ProjectFieldsSection'
import { projectsQuery } from './projectsData'
import { StatusMark } from './StatusMark'
import { useCommonStatuses, valuesIn } from './TaskBoard'
import { usePriorities } from './usePriorities'
import { useProjectTaskChanges } from './useProjectTaskChanges'

/** What was typed, as it comes back after a refused save. */
export type TaskDraft = {
  id: string
  project: string | null
  title: string
  people: string[]
  day: string | null
  time: string | null
  zone: string
  status: string | null
  description: string
  priority: string
  approver: string | null
  tags: string[]
  requires_report: boolean
  reminders_enabled: boolean
  notify_email_enabled: boolean
  is_private: boolean
  fields: Record<string, FieldValue>
  contact: Option | null
  company: Option | null
  deal: Option | null
}

const emptyDraft = (project: string | null): TaskDraft => ({
  id: crypto.randomUUID(),
  project,
  title: '',
  people: [],
  day: null,
  time: null,
  zone: ownTimeZone(),
  status: null,
  description: '',
  priority: 'medium',
  approver: null,
  tags: [],
  requires_report: false,
  reminders_enabled: false,
  notify_email_enabled: false,
  is_private: false,
  fields: {},
  contact: null,
  company: null,
  deal: null,
})

type Props = {
  /** The project that one is in; without it one can be chosen. */
  projectId: string | null
  /** Asks at once for whom it is. */
  hasCustomer?: boolean
  /** What the task belongs to, such as a deal. */
  extra?: Partial<ProjectTask>
  draft?: TaskDraft
  onClose: () => void
  /** Opens the dialog again with what was typed. */
  onReopen: (draft: TaskDraft) => void
}

/** A new task: four fields, and all others under "More". It closes at once, and comes back if the task is refused. */
export function TaskDialog({ projectId, hasCustomer = false, extra, draft: given, onClose, onReopen }: Props) {
  const { t } = useTranslation('work')
  const [draft, setDraft] = useState(() => given ?? emptyDraft(projectId))
  const [isTried, setTried] = useState(false)
  const [hasMore, setMore] = useState(given !== undefined)
  const today = useToday()
  const workspaceId = useWorkspaceId()
  const people = useWorkspacePeople()
  const priorities = usePriorities()
  const common = useCommonStatuses()
  const { create, assign } = useProjectTaskChanges()
  const caller = useCaller()
  const { data: projects = [] } = useQuery(projectsQuery(workspaceId))
  const { data: workflows = [] } = useQuery(taskWorkflowsQuery(workspaceId))
  const project = projects.find(({ id }) => id === draft.project)
  const workflow = project && (workflows.find(({ id }) => id === project.workflow_id) ?? workflows[0])
  const { data: fields = [] } = useQuery({
    ...projectFieldsQuery(draft.project ?? ''),
    enabled: draft.project !== null,
  })
  const statuses = workflow?.statuses ?? common
  const set = (values: Partial<TaskDraft>) => setDraft((before) => ({ ...before, ...values }))
  const isPast = draft.day !== null && draft.day < today

  async function save() {
    const status = statuses.find(({ id }) => id === draft.status) ?? statuses[0]
    const { id, requires_report, reminders_enabled, notify_email_enabled, is_private } = draft
    const rowOf = (company_id: string | null) => ({
      id,
      workspace_id: workspaceId,
      title: draft.title.trim(),
      description: draft.description.trim() || null,
      priority: draft.priority,
      approver_id: draft.approver,
      assigned_to: draft.people[0] ?? null,
      tags: draft.tags,
      project_id: draft.project,
      custom_fields: Object.keys(draft.fields).length > 0 ? draft.fields : null,
      related_contact_id: draft.contact?.value ?? null,
      related_company_id: company_id,
      related_deal_id: draft.deal?.value ?? null,
      requires_report,
      reminders_enabled,
      notify_email_enabled,
      is_private,
      ...dueColumns(draft),
      ...(status && valuesIn(status, workflow)),
      ...extra,
    })
    try {
      await create.mutateAsync(rowOf(await pickedCompanyId(draft.company, caller())))
      if (draft.people.length > 1) await assign.mutateAsync({ id, userIds: draft.people, groupIds: [] })
    } catch {
      showToast({
        kind: 'error',
        title: t('notSaved', '“{{title}}” was not saved', { title: draft.title }),
        text: t('notSavedKept', 'What you typed is still here'),
        action: { label: t('openAgain', 'Open again'), onClick: () => onReopen(draft) },
        duration: 60_000,
      })
    }
  }

  return (
    <Dialog
      title={t('new', 'New task')}
      onClose={onClose}
      action={{
        label: t('create', 'Create task'),
        onClick: () => {
          setTried(true)
          if (!draft.title.trim() || isPast) return
          void save()
          onClose()
        },
      }}
      footer={
        !hasMore && (
          <Button variant="ghost" onClick={() => setMore(true)}>
            {t('more', 'More')}
          </Button>
        )
      }
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <TextField
            required
            autoComplete="off"
            label={t('name', 'Title')}
            value={draft.title}
            onChange={(title) => set({ title })}
            problem={isTried && !draft.title.trim() ? t('nameless', 'Write down what is to be done') : undefined}
          />
        </div>
        <div className="grid content-start gap-1 sm:col-span-2">
          <PersonPicker
            multiple
            label={t('assignedTo', 'Assigned to')}
            people={people}
            value={draft.people}
            onChange={(chosen) => set({ people: chosen })}
          />
          <AssigneeLeave userIds={draft.people} day={draft.day} />
        </div>
        <DatePicker
          label={t('due', 'Due')}
          value={draft.day}
          onChange={(day) => set({ day })}
          problem={isPast ? t('common:flow.taskDialog.dueDateInPast', 'Due date cannot be in the past.') : undefined}
        />
        <Select
          label={t('status', 'Status')}
          options={statuses.map(({ id, name, color }) => ({
            value: id,
            label: name,
            mark: <StatusMark color={color} />,
          }))}
          value={draft.status ?? statuses[0]?.id}
          onChange={(status) => set({ status })}
        />
        {projectId === null && (
          <div className="sm:col-span-2">
            <Combobox
              label={t('project', 'Project')}
              placeholder={t('noProject', 'No project')}
              options={projects.map(({ id, name, color }) => ({
                value: id,
                label: name,
                mark: <StatusMark color={color} />,
              }))}
              value={draft.project}
              onChange={(next) => set({ project: next, status: null, fields: {} })}
            />
          </div>
        )}
        {(hasMore || hasCustomer) && !extra && (
          <>
            <ContactPicker
              label={t('contact', 'Contact')}
              value={draft.contact}
              onChange={(contact) => set({ contact })}
            />
            <CompanyPicker
              label={t('company', 'Company')}
              value={draft.company}
              onChange={(company) => set({ company })}
            />
            <DealPicker label={t('deal', 'Deal')} value={draft.deal} onChange={(deal) => set({ deal })} />
          </>
        )}
        {hasMore && (
          <>
            <TimeField label={t('time', 'Time')} value={draft.time} onChange={(time) => set({ time })} />
            <Combobox
              label={t('timeZone', 'Time zone')}
              options={Intl.supportedValuesOf('timeZone').map((zone) => ({ value: zone, label: zone }))}
              value={draft.zone}
              onChange={(zone) => set({ zone: zone ?? ownTimeZone() })}
            />
            <div className="sm:col-span-2">
              <Textarea
                label={t('description', 'Description')}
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
              people={people}
              value={draft.approver}
              onChange={(approver) => set({ approver })}
            />
            <div className="sm:col-span-2">
              <TagInput label={t('tags', 'Tags')} value={draft.tags} onChange={(tags) => set({ tags })} />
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
                label={t('requiresReport', 'Asks for a report')}
                value={draft.requires_report}
                onChange={(requires_report) => set({ requires_report })}
              />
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
                label={t('isPrivate', 'Only for those who are named in it')}
                value={draft.is_private}
                onChange={(is_private) => set({ is_private })}
              />
            </div>
          </>
        )}
      </div>
    </Dialog>
  )
}
