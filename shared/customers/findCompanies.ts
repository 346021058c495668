import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { backendClient } from '~/packages/db/backendClient'
import { plainLiteral } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'
import { findKeptCompanies } from './keptCustomers'
import { companyOption } from './pickedCompany'

/** Up to eight companies to choose from; without a text the newest. Those with the tag of `mark` carry its word. */
export async function findCompanies(
  workspaceId: string,
  text: string,
  signal: AbortSignal,
  mark?: { tag: string; word: string },
): Promise<Option[]> {
  if (!onlineMonitor.online) return findKeptCompanies(workspaceId, text)
  const { data } = await backendClient
    .from('hub_companies')
    .select('id, name, logo_url, tags')
    .eq('workspace_id', workspaceId)
    .is('deleted_at', null)
    .ilike('search_text', `%${plainLiteral(text.trim())}%`)
    .order('created_at', { ascending: false })
    .limit(8)
    .abortSignal(signal)
    .throwOnError()
  return data.flatMap((company) => {
    const option = companyOption(company)
    return option ? { ...option, note: mark && company.tags?.includes(mark.tag) ? mark.word : undefined } : []
  })
}
