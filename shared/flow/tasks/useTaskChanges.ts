import { useMutation, useQueryClient, type QueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import { isTaskOf, type Task } from './tasks'
import { insertTask, taskLists, updateTask, type TaskChanges } from './tasksData'

type Change = {
  task: Task
  values: TaskChanges
  /** Also over what a colleague has made of these columns meanwhile. */
  overwrites?: (keyof TaskChanges)[]
}

/** Draws a task as it is now in the lists of those who have it, and takes it from all others. */
function drawTask(queryClient: QueryClient, workspaceId: string, task: Task): void {
  const lists = queryClient.getQueriesData<Task[]>({ queryKey: ['my-tasks', workspaceId] })
  for (const [queryKey, tasks] of lists) {
    if (!tasks) continue
    const others = tasks.filter((one) => one.id !== task.id)
    queryClient.setQueryData(queryKey, isTaskOf(task, queryKey[2]) ? [...others, task] : others)
  }
}

/** Making and changing tasks: shown at once, sent now or when there is a connection again. */
export function useTaskChanges() {
  const { t } = useTranslation('common')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const mutationKey = ['tasks', workspaceId]
  const labelOf = ({ title }: Task) => t('tasks.named', 'Task “{{title}}”', { title })
  const draw = async (task: Task) => {
    await queryClient.cancelQueries({ queryKey: ['my-tasks', workspaceId] })
    drawTask(queryClient, workspaceId, task)
  }
  /** After the last of several changes, or an answer to the first would undo the others on screen. */
  const refresh = () => {
    if (queryClient.isMutating({ mutationKey }) > 1) return
    for (const list of taskLists) void queryClient.invalidateQueries({ queryKey: [list] })
  }

  const create = useMutation({
    mutationKey,
    scope: { id: 'tasks' },
    mutationFn: (task: Task) => insertTask(task, workspaceId, labelOf(task)),
    onMutate: draw,
    onError: (_error, task) => drawTask(queryClient, workspaceId, { ...task, assigned_to: null }),
    onSettled: refresh,
    meta: { failureTitle: t('tasks.notCreated', 'The task could not be created') },
  })

  const change = useMutation({
    mutationKey,
    // One after another: each looks first whether somebody else was quicker.
    scope: { id: 'tasks' },
    mutationFn: ({ task, values, overwrites = [] }: Change) => {
      const seen = Object.keys(values).filter((column) => !overwrites.some((one) => one === column))
      const replaced = Object.fromEntries(
        Object.entries({ deleted_at: null, ...task }).filter(([key]) => seen.includes(key)),
      )
      return updateTask(task.id, values, replaced, labelOf(task))
    },
    onMutate: ({ task, values }) => draw({ ...task, ...values }),
    onError: (_error, { task }) => drawTask(queryClient, workspaceId, task),
    onSettled: refresh,
    meta: { failureTitle: t('tasks.notChanged', 'The task could not be changed') },
  })

  /** A change that takes the task out of sight, with the way back. */
  function changeWithUndo(task: Task, values: TaskChanges, title: string) {
    const undo = () => {
      const before = Object.fromEntries(Object.entries({ deleted_at: null, ...task }).filter(([key]) => key in values))
      change.mutate({ task: { ...task, ...values }, values: before })
    }
    const tell = () => showToast({ title, action: { label: t('undo', 'Undo'), onClick: undo } })
    // A failure has been told already.
    void change.mutateAsync({ task, values }).then(tell, () => undefined)
  }

  return { create, change, changeWithUndo }
}
