import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { Translate } from '~/packages/core/translations'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { whileWriting } from '~/shared/live/ownChanges'
import { taskLists } from '~/shared/flow/tasks/tasksData'
import { orderBetween, type ProjectTask } from '~/shared/flow/tasks/projectTask'
import { showChanges } from '~/shared/records/cachedRows'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import { showToast } from '~/shared/ui/showToast'

export type TaskPlace = {
  task: ProjectTask
  /** What the column in which it lands says of it. */
  values: Partial<ProjectTask>
  /** The ones between which it goes. */
  before?: ProjectTask
  after?: ProjectTask
}

/** The cached lists in which tasks stand. */
export const projectTaskLists = ['project-tasks', 'task-details', 'record-tasks', 'search-tasks', ...taskLists]

export const tellOfApproval = (t: Translate) =>
  showToast({
    kind: 'info',
    title: t('work:approvalAsked', 'This step needs an approval'),
    text: t('work:approvalAskedWhy', 'The task moves on as soon as somebody has said yes'),
  })

/** Making, changing and deleting tasks, wherever they are shown. */
export function useProjectTaskChanges() {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  const changes = useRecordChanges<ProjectTask>({
    kind: 'task',
    table: 'hub_tasks',
    lists: projectTaskLists,
    nameOf: ({ title }) => title,
    hasBin: true,
    words: {
      notCreated: t('common:tasks.notCreated', 'The task could not be created'),
      deleted: (count) =>
        t('deleted', { defaultValue_one: 'Task deleted', defaultValue_other: '{{count}} tasks deleted', count }),
    },
    onChanged: (changed) => {
      const isAsked = ({ before, after }: (typeof changed)[number]) =>
        after.requested_status_id && after.requested_status_id !== before.requested_status_id
      if (changed.some(isAsked)) tellOfApproval(t)
    },
  })

  /** Who does it: the first person answers for it. */
  const assign = useMutation({
    mutationFn: async ({ id, userIds, groupIds }: { id: string; userIds: string[]; groupIds: string[] }) => {
      const request = { p_task_id: id, p_user_ids: userIds, p_group_ids: groupIds }
      await whileWriting(backendClient.rpc('set_task_assignees', request).throwOnError())
    },
    onSettled: () => {
      for (const list of projectTaskLists) void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { failureTitle: t('common:tasks.notChanged', 'The task could not be changed') },
  })

  /** Puts a task into a column, and between two others of it. */
  const mutationKey = ['place-task']
  const place = useMutation({
    mutationKey,
    // After the new tasks that show already and are still being stored.
    scope: { id: 'new-task' },
    mutationFn: async ({ task, values, before, after }: TaskPlace) => {
      const request = {
        p_task_id: task.id,
        p_status_id: values.workflow_status_id ?? undefined,
        p_status: values.status,
        p_before: before?.id,
        p_after: after?.id,
      }
      const { data } = await whileWriting(backendClient.rpc('place_task', request).throwOnError())
      if (data && data === request.p_status_id) tellOfApproval(t)
    },
    onMutate: ({ task, values, before, after }) => {
      const next = { id: task.id, ...values, sort_order: orderBetween(after, before) ?? task.sort_order }
      return showChanges(queryClient, ['project-tasks', 'task-details'], [next])
    },
    onError: (_error, _place, putBack) => putBack?.(),
    onSettled: () => {
      // The answer to an earlier step would undo a later one on screen.
      if (queryClient.isMutating({ mutationKey }) > 1) return
      for (const list of projectTaskLists) void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { failureTitle: t('common:tasks.notChanged', 'The task could not be changed') },
  })

  return { ...changes, assign, place }
}
