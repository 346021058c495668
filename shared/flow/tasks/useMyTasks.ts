import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useQueuedWrites } from '~/packages/core/offline/useQueuedWrites'
import { withQueuedWrites } from '~/packages/core/offline/withQueuedWrites'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { isTaskOf, newTask } from './tasks'
import { myTasksQuery } from './tasksData'

/** The signed-in person's tasks, with what they changed while there was no connection. */
export function useMyTasks() {
  const userId = useUserId()
  const query = useQuery(myTasksQuery(useWorkspaceId(), userId))
  const writes = useQueuedWrites('hub_tasks')
  const data =
    query.data &&
    withQueuedWrites(query.data, writes, ({ id, ...values }) => newTask(id, values)).filter((task) =>
      isTaskOf(task, userId),
    )
  return { ...query, data }
}
