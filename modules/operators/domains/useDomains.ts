import { queryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { splitDomain } from './domains'

async function readDomains(signal: AbortSignal) {
  const domains = backendClient
    .from('domains')
    .select('id, name, status, ssl_status, expires_at, workspace_id, workspace:workspaces(name)')
  return (await domains.order('expires_at').abortSignal(signal).throwOnError()).data
}
export type ListedDomain = Awaited<ReturnType<typeof readDomains>>[number]

export const domainsQuery = queryOptions({
  queryKey: ['platform-domains'],
  queryFn: ({ signal }) => readDomains(signal),
})

async function ask(action: 'get_domain_info' | 'renew_domain', domain: string, more: object = {}) {
  const parts = splitDomain(domain)
  if (!parts) throw refusal('Invalid domain format')
  const answer = await callFunction('enom-api', { action, ...parts, ...more })
  if (answer.error) throw refusal(answer.error)
  return answer
}

/** Asks the registrar about a domain. */
export function useDomainLookup() {
  const { t } = useTranslation('common')
  const { mutateAsync, isPending, data, reset } = useMutation({
    mutationFn: (domain: string) => ask('get_domain_info', domain),
    meta: { failureTitle: t('i18n.domainLookupFailed', 'Domain lookup failed') },
  })
  return { lookupDomain: mutateAsync, isLoading: isPending, domainInfo: data ?? null, clearDomainInfo: reset }
}

/** Renews a domain. The same request is charged once, however often it is sent. */
export function useDomainRenewal() {
  const { t, i18n } = useTranslation('common')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: ({ domain, years = 1, requestId }: { domain: string; years?: number; requestId: string }) =>
      ask('renew_domain', domain, { years, request_id: requestId }),
    meta: { failureTitle: t('i18n.renewalFailed', 'Renewal failed') },
    onSuccess: async ({ newExpirationDate }) => {
      const date = newExpirationDate ? new Date(newExpirationDate).toLocaleDateString(i18n.language) : ''
      showToast({
        title: t('i18n.domainRenewed', 'Domain renewed'),
        text: t('i18n.domainRenewedNewExpiration', 'Domain renewed. New expiration: {{date}}', { date }),
      })
      await queryClient.invalidateQueries({ queryKey: domainsQuery.queryKey })
    },
  })
}
