import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ListState } from '~/shared/records/recordList'
import { companiesPageQuery, companyCountsQuery } from './companiesData'
import { useCompanyChanges } from './useCompanyChanges'

/** The companies that a workspace deals with: one page of them, how many there are in each status, and changing them. */
export function useCompanies(state: ListState) {
  const workspaceId = useWorkspaceId()
  return {
    page: useQuery(companiesPageQuery(workspaceId, state)),
    counts: useQuery(companyCountsQuery(workspaceId)),
    ...useCompanyChanges(),
  }
}
