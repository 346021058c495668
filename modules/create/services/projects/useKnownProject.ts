import { useQueryClient } from '@tanstack/react-query'
import type { ListPage } from '~/shared/records/listPlace'
import type { ListedProject } from './listedProject'

/** What a list has shown of a project, for the moment until it is read itself. */
export function useKnownProject(id: string): ListedProject | undefined {
  const queryClient = useQueryClient()
  const pages = queryClient.getQueriesData<ListPage<ListedProject>>({ queryKey: ['projects-paginated'] })
  const lists = queryClient.getQueriesData<ListedProject[]>({ queryKey: ['projects'] })
  const known = [...pages.map(([, page]) => page?.data), ...lists.map(([, rows]) => rows)]
  return known.flatMap((rows) => rows ?? []).find((project) => project.id === id)
}
