import { queryOptions, useQuery } from '@tanstack/react-query'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { backendClient } from '~/packages/db/backendClient'

/** The agreements of a workspace that can be sent for signature, the newest first. Nobody's workspace has none. */
export function agreementTemplatesQuery(tenantId: string) {
  return queryOptions({
    queryKey: ['agreement-templates', tenantId],
    queryFn: async ({ signal }) => {
      if (!tenantId) return []
      const { data } = await backendClient
        .from('inkvalor_agreement_templates')
        .select('id, name, description, status, created_at')
        .eq('tenant_id', tenantId)
        .neq('status', 'archived')
        .order('created_at', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
}

/** Those of the workspace for which the person's token stands. */
export function useAgreementTemplates() {
  const { user } = useAuthUser()
  const tenantId: unknown = user?.app_metadata.tenant_id
  return useQuery(agreementTemplatesQuery(typeof tenantId === 'string' ? tenantId : ''))
}
