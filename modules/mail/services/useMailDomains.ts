import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ownDomainsQuery } from './mailDomains'

/** The domains from which the workspace sends mail, the newest first. */
export function useMailDomains() {
  const { data = [] } = useQuery({ ...ownDomainsQuery(useWorkspaceId()), retry: 2, retryDelay: 1000 })
  return data
}
