import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { backendClient } from '~/packages/db/backendClient'
import { whileWriting } from '~/shared/live/ownChanges'
import { taskLists } from '~/shared/flow/tasks/tasksData'
import type { ProjectTask } from '~/shared/flow/tasks/projectTask'
import { useRecordChanges } from '~/shared/records/useRecordChanges'

export type TaskPlace = {
  task: ProjectTask
  /** The ones between which it goes. */
  before?: string
  after?: string
}

const lists = ['project-tasks', 'task-details', 'record-tasks', 'search-tasks', ...taskLists]

/** Making, changing and deleting tasks, wherever they are shown. */
export function useProjectTaskChanges() {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  const changes = useRecordChanges<ProjectTask>({
    kind: 'task',
    table: 'hub_tasks',
    lists,
    nameOf: ({ title }) => title,
    hasBin: true,
    words: {
      notCreated: t('common:tasks.notCreated', 'The task could not be created'),
      deleted: (count) =>
        t('deleted', { defaultValue_one: 'Task deleted', defaultValue_other: '{{count}} tasks deleted', count }),
    },
  })

  /** Who does it: the first person answers for it. */
  const assign = useMutation({
    mutationFn: async ({ id, userIds, groupIds }: { id: string; userIds: string[]; groupIds: string[] }) => {
      const request = { p_task_id: id, p_user_ids: userIds, p_group_ids: groupIds }
      await whileWriting(backendClient.rpc('set_task_assignees', request).throwOnError())
    },
    onSettled: () => {
      for (const list of lists) void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { failureTitle: t('common:tasks.notChanged', 'The task could not be changed') },
  })

  /** Puts a task into a column, and between two others of it. */
  const place = useMutation({
    scope: { id: 'place-task' },
    mutationFn: async ({ task, before, after }: TaskPlace) => {
      const request = { p_task_id: task.id, p_before: before, p_after: after }
      await whileWriting(backendClient.rpc('place_task', request).throwOnError())
    },
    onSettled: () => void queryClient.invalidateQueries({ queryKey: ['project-tasks'] }),
    meta: { failureTitle: t('common:tasks.notChanged', 'The task could not be changed') },
  })

  return { ...changes, assign, place }
}
