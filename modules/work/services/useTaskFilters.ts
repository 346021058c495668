import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import {
  applyTaskFilters,
  nobody,
  sortTasks,
  taskPeople,
  type ProjectTask,
  type TaskStatus,
  type TaskWorkflow,
} from '~/shared/flow/tasks/projectTask'
import type { RecordList } from '~/shared/records/recordList'
import type { ListControl } from '~/shared/records/useRecordList'
import { useToday } from '~/shared/ui/useToday'
import { usePriorities } from '~/shared/flow/tasks/usePriorities'

export const taskFilterList: RecordList = {
  id: 'project-tasks',
  name: text('work:title', 'Tasks'),
  href: '/essentials/flow/projects',
  sort: 'sort_order',
  views: ['board', 'list', 'timeline'],
  beside: 'task',
  filters: [
    { id: 'assignee', kind: 'person', label: text('work:assignedTo', 'Assigned to') },
    { id: 'status', kind: 'choice', label: text('work:status', 'Status') },
    { id: 'priority', kind: 'choice', label: text('work:priority', 'Priority') },
    { id: 'tags', kind: 'choice', label: text('work:tags', 'Tags') },
    {
      id: 'due',
      kind: 'choice',
      isSingle: true,
      label: text('work:due', 'Due'),
      choices: [
        { value: 'overdue', label: text('work:dueOverdue', 'Overdue') },
        { value: 'today', label: text('common:today', 'Today') },
        { value: 'this_week', label: text('work:dueThisWeek', 'This week') },
        { value: 'this_month', label: text('work:dueThisMonth', 'This month') },
      ],
    },
  ],
}

const none: ProjectTask[] = []

/** The tasks that the address asks for, and what can be chosen to narrow them. */
export function useTaskFilters(
  tasks: ProjectTask[] = none,
  { state }: ListControl,
  workflows: TaskWorkflow[],
  statuses: TaskStatus[],
) {
  const { t, i18n } = useTranslation('work')
  const today = useToday()
  const priorities = usePriorities()
  const { search, sort } = state
  const filters = JSON.stringify(state.filters)
  const narrowing = useMemo(
    () => ({ filters: JSON.parse(filters), search, workflows, today, locale: i18n.language }),
    [filters, search, workflows, today, i18n.language],
  )
  const shown = useMemo(() => sortTasks(applyTaskFilters(tasks, narrowing), sort), [tasks, narrowing, sort])
  const tags = useMemo(() => [...new Set(tasks.flatMap((task) => task.tags ?? []))].toSorted(), [tasks])
  const options = {
    assignee: tasks.some((task) => taskPeople(task).length === 0)
      ? [{ value: nobody, label: t('unassigned', 'Unassigned') }]
      : [],
    status: statuses.map(({ id, name }) => ({ value: id, label: name })),
    priority: priorities.filter(({ value }) => tasks.some(({ priority }) => priority === value)),
    tags: tags.map((tag) => ({ value: tag, label: tag })),
  }
  const isShown = (task: ProjectTask) => applyTaskFilters([task], narrowing).length > 0
  return { shown, isShown, options }
}
