import { useQuery } from '@tanstack/react-query'
import { isEmail } from '~/packages/core/people/isEmail'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** In which language somebody with an address is written to, null where nothing is known. It is asked for whole addresses alone. */
export const writtenLanguageQuery = (workspaceId: string, address: string | null | undefined) => {
  const reader = address?.trim() ?? ''
  return backendQuery(
    ['written-language', workspaceId, isEmail(reader) ? reader : ''],
    () => backendClient.rpc('written_language', { p_workspace_id: workspaceId, p_address: reader }, { get: true }),
    { staleTime: Infinity, gcTime: 0 },
  )
}

/** The same of a company, which may have no address but those of its people. */
export const companyLanguageQuery = (companyId: string) =>
  backendQuery(
    ['written-language', 'company', companyId],
    () => backendClient.rpc('company_language', { p_company_id: companyId }, { get: true }),
    { staleTime: 0, gcTime: 0 },
  )

/**
 * The language of somebody outside: the one they wish, else the one in which they were written to last. Null where nothing is known,
 * missing while it is asked. It is read once, as what somebody writes meanwhile would change with it.
 */
export function useWrittenLanguage(address: string | null | undefined): string | null | undefined {
  const { data, isLoading } = useQuery(writtenLanguageQuery(useWorkspaceId(), address))
  return isLoading ? undefined : (data ?? null)
}
