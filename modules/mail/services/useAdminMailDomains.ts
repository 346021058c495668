import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeDomain, mailDomainsQuery } from './mailDomains'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

/** The mail domains of the workspace, and what administrators do with them. */
export function useAdminMailDomains() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { queryKey } = mailDomainsQuery(workspaceId)
  const onSettled = () =>
    Promise.all([queryKey, ['mail-domains']].map((name) => queryClient.invalidateQueries({ queryKey: name })))
  return {
    domains: useQuery({ ...mailDomainsQuery(workspaceId), retry: 2, retryDelay: 1000 }),
    add: useMutation({
      mutationFn: (domain: string) => changeDomain(workspaceId, 'add_domain', { domain }),
      meta: { tellsFailure: true },
      onSettled,
    }),
    check: useMutation({
      mutationFn: (domainId: string) => changeDomain(workspaceId, 'check_domain', { domainId }),
      meta: { failureTitle: t('domains.notChecked', 'The domain could not be checked') },
      onSettled,
    }),
    remove: useMutation({
      mutationFn: (domainId: string) => changeDomain(workspaceId, 'remove_domain', { domainId }),
      meta: { failureTitle: t('domains.notRemoved', 'The domain could not be removed') },
      onSettled,
    }),
  }
}
