import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ListState } from '~/shared/records/recordList'
import { contactCountsQuery, contactsPageQuery } from './contactsData'
import { useContactChanges } from './useContactChanges'

/** The people of a workspace's customers: one page of them, how many there are in each status, and changing them. */
export function useContacts(state: ListState) {
  const workspaceId = useWorkspaceId()
  return {
    page: useQuery(contactsPageQuery(workspaceId, state)),
    counts: useQuery(contactCountsQuery(workspaceId)),
    ...useContactChanges(),
  }
}
