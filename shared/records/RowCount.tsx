import { queryOptions, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { CountBadge } from '~/shared/ui/CountBadge'

type Props = {
  table: 'social_events' | 'social_recordings'
  /** The name under which its lists are kept: what refreshes them counts anew, too. */
  list: string
}

const countQuery = ({ table, list }: Props, workspaceId: string) =>
  queryOptions({
    queryKey: [list, 'count', workspaceId],
    queryFn: async () => {
      const rows = backendClient
        .from(table)
        .select('id', { count: 'exact', head: true })
        .eq('workspace_id', workspaceId)
      return (await rows.throwOnError()).count ?? 0
    },
    enabled: workspaceId !== '',
  })

/** How many records of a table the person may see, for its entry in the navigation. */
export function RowCount(counted: Props) {
  const { data: count } = useQuery(countQuery(counted, useWorkspaceId()))
  return count !== undefined && <CountBadge count={count} />
}
