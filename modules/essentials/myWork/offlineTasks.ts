import { getOmnarSession } from '~/packages/db/sessionStore'
import { myTasksQuery } from '~/shared/flow/tasks/tasksData'

/** What the page reads, for the person who downloads it. */
export const offlineTasksQuery = (workspaceId: string) => myTasksQuery(workspaceId, getOmnarSession()?.user_id ?? '')
