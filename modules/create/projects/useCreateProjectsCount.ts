import { useQuery } from '@tanstack/react-query'
import { projectCountsQuery } from './projectsData'

/** How many projects of all kinds a workspace has, without those in the bin. */
export function useCreateProjectsCount(workspaceId: string) {
  const { data, isLoading, refetch } = useQuery(projectCountsQuery(workspaceId))
  return { data: data?.all ?? 0, isLoading, refetch }
}
