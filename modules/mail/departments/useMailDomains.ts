import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeDomain, mailDomainsQuery } from '~/modules/mail/services/mailDomains'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

/** The mail domains of the workspace, and what administrators do with them. */
export function useMailDomains() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { queryKey } = mailDomainsQuery(workspaceId)
  const onSettled = () => queryClient.invalidateQueries({ queryKey })
  return {
    domains: useQuery(mailDomainsQuery(workspaceId)),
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
