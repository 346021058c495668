import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { askMailAi } from '~/modules/mail/services/askMailAi'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { deleteRow } from '~/shared/records/changeRow'
import { columnsOf, taskOf, type MailTask, type TaskChanges } from './mailTasks'

const rows = () => backendClient.from('mail_tasks')
const columns = '*, mail:mail_messages(mailbox_id)' as const

const mailTasksQuery = (workspaceId: string, userId: string) =>
  queryOptions({
    queryKey: ['mail-tasks', workspaceId, userId],
    queryFn: async ({ signal }) => {
      const own = await fetchAllRows(() =>
        rows()
          .select(columns)
          .eq('workspace_id', workspaceId)
          .eq('user_id', userId)
          .order('sort_order')
          .order('created_at', { ascending: false })
          .order('id')
          .abortSignal(signal),
      )
      return own.map(taskOf)
    },
    enabled: workspaceId !== '' && userId !== '',
    // Nobody else changes them.
    staleTime: 5 * 60_000,
  })

/** The person's own tasks about mail, in their order. */
export const useMailTasks = () => useQuery(mailTasksQuery(useWorkspaceId(), useUserId()))

/** All that is done with the tasks. */
export function useMailTaskChanges() {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const { queryKey } = mailTasksQuery(workspaceId, userId)
  const onSettled = () => queryClient.invalidateQueries({ queryKey })
  const show = (change: (tasks: MailTask[]) => MailTask[]) =>
    queryClient.setQueryData<MailTask[]>(queryKey, (tasks) => tasks && change(tasks))
  const create = useMutation({
    mutationFn: async ({ id, ...task }: TaskChanges & { id: string; title: string }) => {
      const row = { id, workspace_id: workspaceId, user_id: userId, ...columnsOf(task), title: task.title }
      return taskOf((await rows().upsert(row).select(columns).single().throwOnError()).data)
    },
    meta: { failureTitle: t('tasks.notAdded', 'The task could not be added') },
    onSettled,
  })
  const update = useMutation({
    mutationFn: async ({ id, ...changes }: TaskChanges & { id: string }) =>
      taskOf((await rows().update(columnsOf(changes)).eq('id', id).select(columns).single().throwOnError()).data),
    onMutate: ({ id, ...changes }) =>
      show((tasks) => tasks.map((task) => (task.id === id ? { ...task, ...changes } : task))),
    meta: { failureTitle: t('tasks.notChanged', 'The task could not be changed') },
    onSettled,
  })
  const reorder = useMutation({
    mutationFn: async (ids: string[]) => {
      await backendClient.rpc('order_mail_tasks', { p_ids: ids }).throwOnError()
    },
    onMutate: (ids) => show((tasks) => tasks.toSorted((a, b) => ids.indexOf(a.id) - ids.indexOf(b.id))),
    meta: { failureTitle: t('tasks.notMoved', 'The task could not be moved') },
    onSettled,
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('mail_tasks', id),
    meta: { failureTitle: t('tasks.notDeleted', 'The task could not be deleted') },
    onSettled,
  })
  return { create, update, reorder, remove }
}

/** Has the description of a task written. */
export function useTaskAssist() {
  const { t } = useTranslation('comms')
  const workspaceId = useWorkspaceId()
  return useMutation({
    mutationFn: async (task: { title: string; description: string }) =>
      (await askMailAi(workspaceId, { action: 'task_assist', ...task })).description ?? '',
    meta: { failureTitle: t('tasks.notDrafted', 'The description could not be drafted') },
  })
}
