import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { projectTasksQuery } from '~/shared/flow/tasks/projectTasksData'
import { deadlineEntries, type DeadlineEntry } from './deadlines'
import { projectsQuery } from './projectsData'

/** For calendars. It reads all tasks, so ask only where somebody wants to see them. */
export function useProjectDeadlineFeed({ enabled = true } = {}): DeadlineEntry[] {
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const { data: tasks } = useQuery({ ...projectTasksQuery(workspaceId, 'all'), enabled: enabled && workspaceId !== '' })
  const { data: projects } = useQuery({ ...projectsQuery(workspaceId), enabled: enabled && workspaceId !== '' })
  return useMemo(() => deadlineEntries(tasks ?? [], projects ?? [], userId), [tasks, projects, userId])
}
