import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'

/** The envelopes that all have signed in the last month, the latest first, with what is billed for them. */
export const completedEnvelopesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['envelopes', workspaceId, 'completed lately'],
    queryFn: async ({ signal }) => {
      const month = new Date(Date.now() - 30 * 24 * 3600_000).toISOString()
      const { data } = await backendClient
        .from('inkvalor_envelopes')
        .select('id, completed_at, metadata, agreements:inkvalor_agreement_instances(metadata)')
        .eq('tenant_id', workspaceId)
        .eq('status', 'completed')
        .gt('completed_at', month)
        .order('completed_at', { ascending: false })
        .limit(50)
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ agreements, metadata, ...envelope }) => {
        const [agreement] = [agreements].flat()
        return {
          ...envelope,
          metadata: jsonObject(metadata),
          agreement: agreement ? jsonObject(agreement.metadata) : undefined,
        }
      })
    },
    enabled: workspaceId !== '',
  })
