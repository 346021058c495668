import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { projectTasksQuery } from '~/shared/flow/tasks/projectTasksData'
import { deadlineEntries, type DeadlineEntry } from './deadlines'
import { projectsQuery } from './projectsData'

/** For calendars. */
export function useProjectDeadlineFeed(): DeadlineEntry[] {
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const { data: tasks } = useQuery(projectTasksQuery(workspaceId, 'all'))
  const { data: projects } = useQuery(projectsQuery(workspaceId))
  return useMemo(() => deadlineEntries(tasks ?? [], projects ?? [], userId), [tasks, projects, userId])
}
