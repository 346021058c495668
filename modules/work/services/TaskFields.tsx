import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { DealPicker } from '~/modules/growth/services/DealPicker'
import { dealAddress } from '~/modules/growth/services/deal'
import { useInviteGroups } from '~/packages/core/people/useInviteGroups'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { dueColumns, readDue, type Due } from '~/shared/flow/tasks/dueTime'
import {
  statusOfTask,
  taskPeople,
  taskReference,
  type ProjectTask,
  type TaskWorkflow,
} from '~/shared/flow/tasks/projectTask'
import { Person } from '~/shared/people/Person'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { ChoiceProperty, LongTextProperty, PersonProperty } from '~/shared/records/properties'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { Combobox } from '~/shared/ui/Combobox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeDay } from '~/shared/ui/days'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import type { Option } from '~/shared/ui/options'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Property } from '~/shared/ui/Property'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { Tag } from '~/shared/ui/Tag'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TimeField } from '~/shared/ui/TimeField'
import { useToday } from '~/shared/ui/useToday'
import { AssigneeLeave } from './AssigneeLeave'
import { ProjectFieldsSection } from './ProjectFieldsSection'
import { StatusMark } from './StatusMark'
import { useCommonStatuses, valuesIn } from './TaskBoard'
import { searchLinkableTasks, type TaskDetails } from './taskDetailsData'
import { useProjectTaskChanges } from './useProjectTaskChanges'
import { usePriorities } from './usePriorities'

type Props = { task: TaskDetails; workflows: TaskWorkflow[]; canEdit: boolean }

export function TaskFields({ task, workflows, canEdit }: Props) {
  const { t } = useTranslation('work')
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const people = useWorkspacePeople()
  const { groups } = useInviteGroups()
  const priorities = usePriorities()
  const common = useCommonStatuses()
  const { update, assign } = useProjectTaskChanges()
  const workflow = workflows.find(({ id }) => id === task.workflow_id)
  const statuses = workflow?.statuses ?? common
  const status = workflow ? statusOfTask(task, statuses) : statuses.find(({ id }) => id === task.status)
  const change = (values: Partial<ProjectTask>) => update.mutateAsync({ id: task.id, ...values })
  const save = <Value,>(toValues: (value: Value) => Partial<ProjectTask>) =>
    canEdit ? (value: Value) => change(toValues(value)) : undefined
  const due = readDue(task)
  const doers = taskPeople(task)
  const groupIds = task.groups.map(({ group_id }) => group_id)
  const deal: Option | null = task.deal && { value: task.deal.id, label: task.deal.name }

  return (
    <div className="grid gap-4">
      <dl className="heading [&>div]:text-xl">
        <Property
          isBare
          label={t('name', 'Title')}
          value={task.title}
          show={(title) => title}
          check={(title) => (title.trim() ? undefined : t('nameless', 'Write down what is to be done'))}
          onSave={canEdit ? (title) => saveOutcome(change({ title: title.trim() })) : undefined}
          edit={(field) => <Textarea {...field} rows={2} />}
        />
      </dl>
      <dl>
        <ChoiceProperty
          label={t('status', 'Status')}
          value={status?.id ?? null}
          options={statuses.map(({ id, name, color }) => ({
            value: id,
            label: name,
            mark: <StatusMark color={color} />,
          }))}
          show={(id) => {
            const shown = statuses.find((one) => one.id === id)
            return (
              shown && (
                <span className="inline-flex items-center gap-2">
                  <StatusMark color={shown.color} />
                  {shown.name}
                </span>
              )
            )
          }}
          save={save((id: string | null) => {
            const next = statuses.find((one) => one.id === id)
            return next ? valuesIn(next, workflow) : {}
          })}
        />
        <Property
          label={t('assignedTo', 'Assigned to')}
          value={doers}
          show={(ids) =>
            ids.length > 0 && (
              <span className="flex flex-wrap gap-x-3 gap-y-1">
                {ids.map((id) => (
                  <Person key={id} id={id} />
                ))}
              </span>
            )
          }
          onSave={
            canEdit ? (userIds) => saveOutcome(assign.mutateAsync({ id: task.id, userIds, groupIds })) : undefined
          }
          edit={(field) => <PersonPicker {...field} multiple people={people} />}
        />
        {doers.map((id) => (
          <div key={id} className="ps-[120px]">
            <AssigneeLeave userId={id} day={due.day} />
          </div>
        ))}
        {groups.length > 0 && (
          <Property
            label={t('groups', 'Groups')}
            value={groupIds}
            show={(ids) => groups.flatMap(({ id, name }) => (ids.includes(id) ? [name] : [])).join(', ')}
            onSave={
              canEdit
                ? (next) => saveOutcome(assign.mutateAsync({ id: task.id, userIds: doers, groupIds: next }))
                : undefined
            }
            edit={(field) => (
              <MultiSelect {...field} options={groups.map(({ id, name }) => ({ value: id, label: name }))} />
            )}
          />
        )}
        <DueProperty
          due={due}
          onSave={canEdit ? (next) => change(dueColumns(next)) : undefined}
          check={(next) =>
            next.day && next.day !== due.day && next.day < today
              ? t('common:flow.taskDialog.dueDateInPast', 'Due date cannot be in the past.')
              : undefined
          }
        />
        <PersonProperty
          label={t('approver', 'Approver')}
          value={task.approver_id}
          save={save((approver_id: string | null) => ({ approver_id }))}
        />
        <ChoiceProperty
          label={t('priority', 'Priority')}
          value={task.priority ?? 'medium'}
          options={priorities}
          show={(value) => priorities.find((one) => one.value === value)?.label}
          save={save((priority: string | null) => ({ priority }))}
        />
        <Property
          label={t('tags', 'Tags')}
          value={task.tags ?? []}
          show={(tags) =>
            tags.length > 0 && (
              <span className="flex flex-wrap gap-1">
                {tags.map((tag) => (
                  <Tag key={tag}>{tag}</Tag>
                ))}
              </span>
            )
          }
          onSave={canEdit ? (tags) => saveOutcome(change({ tags })) : undefined}
          edit={(field) => <TagInput {...field} />}
        />
        <Blockers task={task} workflows={workflows} canEdit={canEdit} workspaceId={workspaceId} />
        <Property
          label={t('deal', 'Deal')}
          value={deal}
          isLink={deal !== null}
          show={(one) =>
            one && (
              <Link to={dealAddress(one.value)} className="text-primary-text hover:underline">
                {one.label}
              </Link>
            )
          }
          savesAtOnce
          onSave={canEdit ? (one) => saveOutcome(change({ related_deal_id: one?.value ?? null })) : undefined}
          edit={(field) => <DealPicker {...field} />}
        />
        {task.project_id && (
          <ProjectFieldsSection
            projectId={task.project_id}
            values={task.custom_fields}
            onSave={canEdit ? (custom_fields) => change({ custom_fields } as Partial<ProjectTask>) : undefined}
          />
        )}
        <LongTextProperty
          label={t('description', 'Description')}
          value={task.description}
          save={save((description: string | null) => ({ description }))}
        />
      </dl>
    </div>
  )
}

type DueProps = { due: Due; onSave?: (due: Due) => Promise<unknown>; check: (due: Due) => string | undefined }

function DueProperty({ due, onSave, check }: DueProps) {
  const { t, i18n } = useTranslation('work')
  return (
    <Property
      label={t('due', 'Due')}
      value={due}
      check={check}
      show={({ day, time, zone }) =>
        day && (
          <span className="tnum">{[writeDay(day, i18n.language), time, time && zone].filter(Boolean).join(', ')}</span>
        )
      }
      onSave={onSave && ((next) => saveOutcome(onSave(next)))}
      edit={({ value, onChange, label, problem, ...field }) => (
        <div className="grid gap-1.5">
          <DatePicker
            {...field}
            {...{ label, problem }}
            value={value.day}
            onChange={(day) => onChange({ ...value, day })}
          />
          <TimeField
            {...field}
            label={t('time', 'Time')}
            placeholder={t('time', 'Time')}
            value={value.time}
            onChange={(time) => onChange({ ...value, time })}
          />
          {value.time && (
            <Combobox
              {...field}
              label={t('timeZone', 'Time zone')}
              options={Intl.supportedValuesOf('timeZone').map((zone) => ({ value: zone, label: zone }))}
              value={value.zone}
              onChange={(zone) => zone && onChange({ ...value, zone })}
            />
          )}
        </div>
      )}
    />
  )
}

type BlockersProps = Props & { workspaceId: string }

/** The tasks that have to be done before this one. */
function Blockers({ task, workflows, canEdit, workspaceId }: BlockersProps) {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  const blocked = task.blockers.filter(({ dependency_type }) => dependency_type === 'blocked_by')
  const value: Option[] = blocked.map(({ predecessor_id, task: other }) => ({
    value: predecessor_id,
    label: other?.title ?? t('restricted', 'Restricted task'),
    note: other ? taskReference(other, workflows) : undefined,
  }))
  const save = useMutation({
    mutationFn: async (next: Option[]) => {
      const gone = blocked.filter(({ predecessor_id }) => !next.some((one) => one.value === predecessor_id))
      const added = next.filter((one) => !blocked.some(({ predecessor_id }) => predecessor_id === one.value))
      const table = () => backendClient.from('hub_task_dependencies')
      if (added.length > 0) {
        await table()
          .insert(
            added.map((one) => ({
              workspace_id: workspaceId,
              successor_id: task.id,
              predecessor_id: one.value,
              dependency_type: 'blocked_by',
            })),
          )
          .throwOnError()
      }
      const ids = gone.map(({ id }) => id)
      if (ids.length > 0) await table().delete().in('id', ids).throwOnError()
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['task-details'] }),
    meta: { tellsFailure: true },
  })
  return (
    <Property
      label={t('blockedBy', 'Blocked by')}
      value={value}
      show={(tasks) =>
        tasks.length > 0 && (
          <span className="grid gap-1">
            {tasks.map((one) => (
              <span key={one.value}>
                <span className="tnum me-2 text-muted-foreground">{one.note}</span>
                {one.label}
              </span>
            ))}
          </span>
        )
      }
      onSave={canEdit ? (next) => saveOutcome(save.mutateAsync(next)) : undefined}
      edit={(field) => (
        <RecordPicker
          {...field}
          multiple
          find={(text, signal) => searchLinkableTasks({ workspaceId, text, without: task.id, workflows, signal })}
        />
      )}
    />
  )
}
