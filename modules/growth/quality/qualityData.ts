import { queryOptions } from '@tanstack/react-query'
import {
  countIssues,
  qualityScoreOf,
  type DataQualityIssue,
  type DataQualityResult,
} from '~/packages/core/customers/dataQuality'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { readJson, tabText } from '~/packages/db/textStore'

const keyOf = (workspaceId: string) => `zorvex:data-quality:${workspaceId}`

/** The latest check, for as long as the tab is open. A very long one is not kept over a reload. */
export function keepResult(workspaceId: string, result: DataQualityResult): void {
  tabText.set(keyOf(workspaceId), JSON.stringify(result))
}

export function dataQualityQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['data-quality', workspaceId],
    queryFn: async () => {
      const result = await callFunction('crm-data-quality', { workspaceId })
      keepResult(workspaceId, result)
      return result
    },
    initialData: () => readJson<DataQualityResult>(tabText.get(keyOf(workspaceId))),
    initialDataUpdatedAt: 0,
    enabled: workspaceId !== '',
    refetchOnWindowFocus: false,
    staleTime: 60_000,
    retry: false,
  })
}

/** A result without the issues that are gone, and with the score that follows. */
export function removeResolvedIssues(
  result: DataQualityResult,
  isGone: (issue: DataQualityIssue) => boolean,
): DataQualityResult {
  const gone = result.issues.filter(isGone)
  const summary = { ...result.summary }
  for (const [name, count] of Object.entries(countIssues(gone))) summary[name as keyof typeof summary] -= count
  return {
    ...result,
    summary,
    qualityScore: qualityScoreOf(summary),
    totalIssues: result.totalIssues - gone.length,
    issues: result.issues.filter((issue) => !isGone(issue)),
  }
}

/** After a merge: of the companies that are gone, nothing is left to mend. */
export function withoutCompanies(result: DataQualityResult, ids: string[]): DataQualityResult {
  const gone = new Set(ids)
  const duplicates = result.duplicates
    .map((group) => ({ ...group, items: group.items.filter(({ id }) => !gone.has(id)) }))
    .filter(({ items }) => items.length > 1)
  const alike = new Set(duplicates.flatMap(({ items }) => items.map(({ id }) => id)))
  const isGone = ({ rule, entity_id }: DataQualityIssue) =>
    gone.has(entity_id) || (rule === 'company_twice' && !alike.has(entity_id))
  return { ...removeResolvedIssues(result, isGone), duplicates }
}

/** Gives records the values that were shown, one after the other, and answers which could be mended. */
export async function mendIssues(issues: DataQualityIssue[]): Promise<string[]> {
  const { data } = await backendClient.rpc('mend_records', { p_issues: issues }).throwOnError()
  return data
}

export async function mergeCompanies(p_keep: string, p_others: string[]): Promise<void> {
  await backendClient.rpc('merge_companies', { p_keep, p_others }).throwOnError()
}

export function likeCompaniesQuery(ids: string[]) {
  return queryOptions({
    queryKey: ['companies', 'alike', ids],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_companies')
        .select(
          'id, name, domain, phone, headquarters, created_at, contacts:hub_contacts(count), deals:hub_deals(count)',
        )
        .in('id', ids)
        .is('deleted_at', null)
        .order('created_at')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    gcTime: 0,
  })
}
