import { queryOptions, useQuery } from '@tanstack/react-query'
import { wholeName } from '~/packages/core/people/wholeName'
import { translations } from '~/packages/core/translations'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Option } from '~/shared/ui/options'
import { companyOption } from './pickedCompany'
import { backendClient } from '~/packages/db/backendClient'

/** Any customer record as a line to read. */
export type EntityRef = { id: string; label: string; sublabel?: string; company?: Option | null }

const readers: Record<string, (id: string, signal: AbortSignal) => Promise<EntityRef | null>> = {
  async contact(id, signal) {
    const found = backendClient
      .from('hub_contacts')
      .select('id, first_name, last_name, email, company:hub_companies(id, name, logo_url)')
      .eq('id', id)
    const { data } = await found.abortSignal(signal).maybeSingle().throwOnError()
    const label = wholeName(data ?? {})
    return data && { id, label, sublabel: data.email || undefined, company: companyOption(data.company) }
  },
  async company(id, signal) {
    const found = backendClient.from('hub_companies').select('id, name, domain').eq('id', id)
    const { data } = await found.abortSignal(signal).maybeSingle().throwOnError()
    return data && { id, label: data.name, sublabel: data.domain || undefined }
  },
  async deal(id, signal) {
    const found = backendClient.from('hub_deals').select('id, name, value, currency').eq('id', id)
    const { data } = await found.abortSignal(signal).maybeSingle().throwOnError()
    if (!data) return null
    const value = (data.value ?? 0).toLocaleString(translations.language)
    return { id, label: data.name, sublabel: `${value} ${data.currency ?? ''}`.trim() }
  },
}

export function entityByIdQuery(workspaceId: string, type: string, id: string | null | undefined) {
  return queryOptions({
    queryKey: ['entity-by-id', type, id],
    queryFn: ({ signal }) => (id && readers[type]?.(id, signal)) || null,
    enabled: Boolean(id) && workspaceId !== '',
    staleTime: 60_000,
  })
}

/** What a contact, company or deal is called; null for one that is gone. */
export function useEntityById(type: string, id: string | null | undefined) {
  return useQuery(entityByIdQuery(useWorkspaceId(), type, id))
}
