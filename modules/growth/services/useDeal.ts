import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

async function readDeal(workspaceId: string, id: string, signal: AbortSignal) {
  const { data } = await backendClient
    .from('hub_deals')
    .select(
      '*, company:hub_companies(id, name, logo_url), contact:hub_contacts(id, first_name, last_name, email, phone, mobile, job_title, avatar_url)',
    )
    .eq('workspace_id', workspaceId)
    .eq('id', id)
    .is('deleted_at', null)
    .abortSignal(signal)
    .maybeSingle()
    .throwOnError()
  return data
}

/** A deal with the company and the contact that it belongs to. */
export type WholeDeal = NonNullable<Awaited<ReturnType<typeof readDeal>>>

/** Everything about one deal; null where there is none, or none for this person. */
export function dealQuery(workspaceId: string, id: string) {
  return queryOptions({
    queryKey: ['deals', workspaceId, 'one', id],
    queryFn: ({ signal }) => readDeal(workspaceId, id, signal),
    enabled: workspaceId !== '' && id !== '',
    // On the way to the next one the page stands still.
    placeholderData: keepPreviousData,
  })
}

export const useDeal = (id: string) => useQuery(dealQuery(useWorkspaceId(), id))
