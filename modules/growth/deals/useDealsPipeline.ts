import { useQuery } from '@tanstack/react-query'
import type { ListState } from '~/shared/records/recordList'
import { dealsPageQuery, dealStatsQuery } from '~/modules/growth/services/deals/dealsData'
import { useDealChanges } from '~/modules/growth/services/deals/useDealChanges'
import { useDealReader } from '~/modules/growth/services/deals/useDealReader'

/** The deals of a workspace: one page of them, what each stage comes to, and changing them. */
export function useDealsPipeline(state: ListState) {
  const reader = useDealReader()
  return {
    page: useQuery({ ...dealsPageQuery(reader, state), enabled: state.view === 'table' }),
    stats: useQuery(dealStatsQuery(reader, state)),
    ...useDealChanges(),
  }
}
