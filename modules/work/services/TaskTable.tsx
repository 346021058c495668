import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  statusOfTask,
  taskPeople,
  taskReference,
  type ProjectTask,
  type TaskWorkflow,
} from '~/shared/flow/tasks/projectTask'
import { BlockedTag } from '~/shared/flow/tasks/BlockedTag'
import { useTaskDue } from '~/shared/flow/tasks/useTaskDue'
import { Person } from '~/shared/people/Person'
import type { ListControl } from '~/shared/records/useRecordList'
import { DataTable } from '~/shared/ui/DataTable'
import { RecordLink } from '~/shared/ui/RecordLink'
import type { useBlockSelection } from '~/shared/ui/useBlockSelection'
import { StatusMark } from '~/shared/flow/projects/StatusMark'
import { useCommonStatuses } from './TaskBoard'

type Props = {
  tasks: ProjectTask[]
  workflows: TaskWorkflow[]
  hrefOf: (task: ProjectTask) => string
  canEdit: boolean
  control: ListControl
  projects: { id: string; name: string }[]
  selection: ReturnType<typeof useBlockSelection>
}

const facesOf = (task: ProjectTask) => (
  <span className="flex gap-1">
    {taskPeople(task)
      .slice(0, 3)
      .map((id) => (
        <Person key={id} id={id} isFaceOnly />
      ))}
  </span>
)

/** Tasks in rows. */
export function TaskTable({ tasks, workflows, hrefOf, canEdit, control, projects, selection }: Props) {
  const { t } = useTranslation('work')
  const common = useCommonStatuses()
  const dueOf = useTaskDue()
  const { sort } = control.state
  const statusOf = (task: ProjectTask) => {
    const workflow = workflows.find(({ id }) => id === task.workflow_id)
    const status = workflow ? statusOfTask(task, workflow.statuses) : common.find(({ id }) => id === task.status)
    return (
      status && (
        <span className="inline-flex items-center gap-2">
          <StatusMark color={status.color} />
          {status.name}
          {workflow && <BlockedTag task={task} />}
        </span>
      )
    )
  }
  const projectOf = ({ project_id }: ProjectTask) => projects.find(({ id }) => id === project_id)?.name
  return (
    <DataTable
      label={t('title', 'Tasks')}
      rows={tasks}
      nameOf={({ title }) => title}
      sort={{ id: sort.replace(/^-/, ''), isDescending: sort.startsWith('-') }}
      onSort={control.sortBy}
      selection={canEdit ? { ids: selection.selectedBlockIds, onChange: selection.select } : undefined}
      columns={[
        {
          id: 'title',
          label: t('name', 'Title'),
          width: 260,
          grow: 3,
          isSortable: true,
          cell: (task) => (
            <span className="font-medium">
              <RecordLink name={task.title} href={hrefOf(task)} hasMark={false} />
            </span>
          ),
        },
        {
          id: 'reference',
          label: t('reference', 'No.'),
          width: 88,
          grow: 0,
          cell: (task) => <span className="tnum text-muted-foreground">{taskReference(task, workflows)}</span>,
        },
        { id: 'status', label: t('status', 'Status'), width: 128, stays: true, cell: statusOf },
        {
          id: 'due_date',
          label: t('due', 'Due'),
          width: 136,
          isSortable: true,
          stays: true,
          cell: (task) => {
            const due = dueOf(task)
            return (
              <span title={due.fullLabel} className={due.className}>
                {due.label}
              </span>
            )
          },
        },
        { id: 'project', label: t('project', 'Project'), width: 140, cell: projectOf },
        {
          id: 'people',
          label: t('assignedTo', 'Assigned to'),
          width: 104,
          grow: 0,
          cell: facesOf,
        },
      ]}
      listRow={(task) => ({
        href: hrefOf(task),
        title: task.title,
        detail: [taskReference(task, workflows), dueOf(task).label].filter(Boolean).join(' · '),
        badge: (
          <>
            {facesOf(task)}
            {statusOf(task)}
          </>
        ),
      })}
    />
  )
}
