import { queryOptions, useQuery } from '@tanstack/react-query'
import { nativeAppConfig } from '~/packages/core/boot/nativeAppConfig'
import { isId } from '~/packages/core/isId'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { localText, readJson } from '~/packages/db/textStore'

const storeKey = 'zorvex:template_scope:'
const freshFor = 3_600_000

type Row = Pick<
  Database['public']['Tables']['micro_app_template_scopes']['Row'],
  'collection_id_allowlist' | 'templates_disabled' | 'scope'
>

const scopeOf = (row: Row | null) => ({
  /** Empty for all of them. */
  collection_id_allowlist: row?.collection_id_allowlist ?? [],
  templates_disabled: row?.templates_disabled ?? false,
  scope: jsonObject(row?.scope),
})

export type MicroAppTemplateScope = ReturnType<typeof scopeOf>

type Kept = { scope: MicroAppTemplateScope; fetchedAt: number }

const readKept = (appId: string) => readJson<Kept>(localText.get(storeKey + appId))

const isNamed = (value: unknown): value is string => typeof value === 'string' && isId(value)

/** The ids of the categories, or else of the collections, that it offers; empty for all of them. */
export function placesInScope(scope: MicroAppTemplateScope | null | undefined): string[] {
  const { category_ids: categories } = scope?.scope ?? {}
  const named = Array.isArray(categories) ? categories.filter(isNamed) : []
  return named.length > 0 ? named : (scope?.collection_id_allowlist ?? []).filter(isNamed)
}

const scopeQuery = (appId: string) =>
  queryOptions({
    queryKey: ['template-scope', appId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('micro_app_template_scopes')
        .select('collection_id_allowlist, templates_disabled, scope')
        .eq('mobrigator_app_id', appId)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      const scope = scopeOf(data)
      localText.set(storeKey + appId, JSON.stringify({ scope, fetchedAt: Date.now() }))
      return scope
    },
    initialData: () => readKept(appId)?.scope,
    initialDataUpdatedAt: () => readKept(appId)?.fetchedAt,
    staleTime: freshFor,
    enabled: appId !== '',
  })

/**
 * Which templates the phone application offers that hosts the page: null in a browser, and where it cannot be read; undefined
 * while it is read for the first time.
 */
export function useMicroAppTemplateScope(): MicroAppTemplateScope | null | undefined {
  const { data, isFetching, failureCount } = useQuery(scopeQuery(nativeAppConfig().appId ?? ''))
  return data ?? (isFetching && failureCount === 0 ? undefined : null)
}
