import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import {
  statusOfTask,
  taskPeople,
  taskReference,
  type ProjectTask,
  type TaskWorkflow,
} from '~/shared/flow/tasks/projectTask'
import { Person } from '~/shared/people/Person'
import type { ListControl } from '~/shared/records/useRecordList'
import { DataTable } from '~/shared/ui/DataTable'
import { RecordLink } from '~/shared/ui/RecordLink'
import { SelectionBar } from '~/shared/ui/SelectionBar'
import { StatusMark } from './StatusMark'
import { useCommonStatuses } from './TaskBoard'
import { useProjectTaskChanges } from './useProjectTaskChanges'
import { useTaskDue } from './useTaskDue'

type Props = {
  tasks: ProjectTask[]
  workflows: TaskWorkflow[]
  hrefOf: (task: ProjectTask) => string
  canEdit: boolean
  control: ListControl
  projects: { id: string; name: string }[]
}

/** Tasks in rows. Several are chosen with Shift, and Delete puts them into the bin. */
export function TaskTable({ tasks, workflows, hrefOf, canEdit, control, projects }: Props) {
  const { t } = useTranslation('work')
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const { remove } = useProjectTaskChanges()
  const common = useCommonStatuses()
  const dueOf = useTaskDue()
  const { sort } = control.state
  const ids = tasks.flatMap(({ id }) => (chosen.has(id) ? [id] : []))
  const clear = () => setChosen(new Set())
  const removeChosen = () => {
    remove.mutate(ids)
    clear()
  }
  const statusOf = (task: ProjectTask) => {
    const workflow = workflows.find(({ id }) => id === task.workflow_id)
    const status = workflow ? statusOfTask(task, workflow.statuses) : common.find(({ id }) => id === task.status)
    return (
      status && (
        <span className="inline-flex items-center gap-2">
          <StatusMark color={status.color} />
          {status.name}
        </span>
      )
    )
  }
  const projectOf = ({ project_id }: ProjectTask) => projects.find(({ id }) => id === project_id)?.name
  return (
    // Keys are heard on their way up from the rows.
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions
    <div
      className="contents"
      onKeyDown={(event) => {
        const isTyping =
          event.target instanceof HTMLElement && event.target.matches('textarea, input:not([type=checkbox])')
        if (isTyping || ids.length === 0) return
        if (event.key === 'Delete' || event.key === 'Backspace') removeChosen()
        else if (event.key === 'Escape') clear()
        else return
        event.preventDefault()
      }}
    >
      <DataTable
        label={t('title', 'Tasks')}
        rows={tasks}
        nameOf={({ title }) => title}
        sort={{ id: sort.replace(/^-/, ''), isDescending: sort.startsWith('-') }}
        onSort={control.sortBy}
        selection={canEdit ? { ids: chosen, onChange: setChosen } : undefined}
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
            cell: (task) => (
              <span className="flex gap-1">
                {taskPeople(task)
                  .slice(0, 3)
                  .map((id) => (
                    <Person key={id} id={id} isFaceOnly />
                  ))}
              </span>
            ),
          },
        ]}
        listRow={(task) => ({
          href: hrefOf(task),
          title: task.title,
          detail: [taskReference(task, workflows), dueOf(task).label].filter(Boolean).join(' · '),
          badge: statusOf(task),
        })}
      />
      {ids.length > 0 && (
        <SelectionBar
          count={ids.length}
          onClear={clear}
          actions={[{ label: t('common:delete', 'Delete'), icon: Trash2, onSelect: removeChosen }]}
        />
      )}
    </div>
  )
}
