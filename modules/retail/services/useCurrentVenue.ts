import { useQuery } from '@tanstack/react-query'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { venuesQuery } from './venuesData'

/** The venue whose pages are open. Each device remembers its own, for every workspace. */
export function useCurrentVenue() {
  const workspaceId = useWorkspaceId()
  const query = useQuery(venuesQuery(workspaceId))
  const [chosen, choose] = usePersistedState<string | null>(`zorvex:shop:venue:${workspaceId}`, null)
  const venues = query.data ?? []
  return {
    currentVenue: venues.find(({ id }) => id === chosen) ?? venues[0],
    loading: query.isPending && !query.isPaused,
    venues,
    query,
    choose,
  }
}
