import type { QueryClient } from '@tanstack/react-query'
import { dealQueries } from './dealQueries'

type Options = { includeDashboard?: boolean; includeTrash?: boolean }

export function invalidateDealQueries(
  queryClient: QueryClient,
  { includeDashboard = false, includeTrash = false }: Options = {},
): void {
  const keys = [
    ...dealQueries.map((name) => [name]),
    ['entity-search', 'deal'],
    ['entity-by-id', 'deal'],
    ...(includeDashboard ? [['dashboard-stats']] : []),
    ...(includeTrash ? [['unified-trash']] : []),
  ]
  for (const queryKey of keys) void queryClient.invalidateQueries({ queryKey })
}
