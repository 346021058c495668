import { queryOptions } from '@tanstack/react-query'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { writeRow } from '~/packages/core/offline/writeQueue'
import { backendClient } from '~/packages/db/backendClient'
import { whileWriting } from '~/shared/live/ownChanges'
import { closedTaskStatuses, type Task } from './tasks'

const columns =
  'id, title, status, priority, due_date, due_time_specified, due_timezone, assigned_to, completed_at, workflow_status_id, requested_status_id, delegated_to, project:projects(id, name, color), helpers:hub_task_assignees(user_id)'

const closed = `(${closedTaskStatuses.join()})`

async function readMyTasks(workspaceId: string, userId: string, signal: AbortSignal): Promise<Task[]> {
  const today = new Date()
  today.setHours(0, 0, 0, 0)
  const { data } = await backendClient
    .rpc('my_tasks', { p_workspace_id: workspaceId }, { get: true })
    .select(columns)
    .or(`status.not.in.${closed},and(status.eq.done,completed_at.gte.${today.toISOString()})`)
    .order('due_date', { nullsFirst: false })
    .limit(1000)
    .abortSignal(signal)
    .throwOnError()
  return data.map((task) => ({ ...task, isShared: task.assigned_to !== userId }))
}

/** What waits for a person, and what they finished today. */
export function myTasksQuery(workspaceId: string, userId: string) {
  return queryOptions({
    queryKey: ['my-tasks', workspaceId, userId],
    queryFn: ({ signal, queryKey }) =>
      keepForOffline(`tasks:${workspaceId}`, queryKey, readMyTasks(workspaceId, userId, signal)),
    enabled: workspaceId !== '' && userId !== '',
  })
}

export type TaskLine = Pick<Task, 'id' | 'title' | 'due_date' | 'due_time_specified'>

/** How many tasks wait for a person, and the three that are due first. */
export async function fetchHomeTasks(
  workspaceId: string,
  signal: AbortSignal,
): Promise<{ count: number; rows: TaskLine[] }> {
  const { data, count } = await backendClient
    .rpc('my_tasks', { p_workspace_id: workspaceId }, { get: true, count: 'exact' })
    .select('id, title, due_date, due_time_specified')
    .not('status', 'in', closed)
    .order('due_date', { nullsFirst: false })
    .limit(3)
    .abortSignal(signal)
    .throwOnError()
  return { count: count ?? 0, rows: data }
}

export function nextTasksQuery(workspaceId: string, userId: string) {
  return queryOptions({
    queryKey: ['next-tasks', workspaceId, userId],
    queryFn: ({ signal, queryKey }) =>
      keepForOffline(`next-tasks:${workspaceId}`, queryKey, fetchHomeTasks(workspaceId, signal)),
    enabled: workspaceId !== '' && userId !== '',
  })
}

/** Names of the cached lists in which tasks stand or are counted. */
export const taskLists = ['my-tasks', 'next-tasks', 'crm-counts']

export type TaskChanges = Partial<Omit<Task, 'id' | 'project' | 'helpers' | 'isShared'>>

/** Now, or as soon as there is a connection. `label` names the change to the person meanwhile. */
export function insertTask(given: Task, workspaceId: string, label: string) {
  const { project, helpers: _, isShared: __, ...task } = given
  const row = { ...task, project_id: project?.id ?? null, workspace_id: workspaceId }
  return whileWriting(writeRow({ kind: 'insert', resource: 'hub_tasks', label, row }))
}

/** `replaced` is what the person saw before: if somebody else has changed it meanwhile, theirs stays. */
export function updateTask(id: string, values: TaskChanges, replaced: TaskChanges, label: string) {
  const key = { column: 'id', value: id }
  return whileWriting(writeRow({ kind: 'update', resource: 'hub_tasks', label, key, values, replaced }))
}
