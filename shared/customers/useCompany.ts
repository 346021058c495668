import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import type { Company } from './company'

/** A company as its page reads it: what is missing has the value that it stands for. */
export function withReadDefaults(company: Company): Company {
  const { custom_fields, tags, notes, description, created_by, status, address, headquarters } = company
  return {
    ...company,
    custom_fields: custom_fields ?? {},
    tags: tags ?? [],
    notes: notes ?? description,
    created_by: created_by ?? '',
    status: status || 'active',
    address: address ?? { headquarters },
  }
}

export function companyQuery(workspaceId: string, id: string) {
  return queryOptions({
    queryKey: ['companies', workspaceId, 'one', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_companies')
        .select()
        .eq('workspace_id', workspaceId)
        .eq('id', id)
        .is('deleted_at', null)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data && withReadDefaults(data)
    },
    enabled: workspaceId !== '' && id !== '',
    placeholderData: keepPreviousData,
  })
}

/** One company; null for one in the bin, or of another workspace. */
export function useCompany(id: string) {
  const { data: company = null, isPending, error, refetch } = useQuery(companyQuery(useWorkspaceId(), id))
  return { company, isLoading: isPending && id !== '', error, refetch }
}
