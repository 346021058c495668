import { queryOptions, useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { type AppMeta, appMetaOf, type AppRow, dedupeAppsBySlug, idOf } from './appMeta'

const minute = 60_000
const timings = { staleTime: 30 * minute, gcTime: 60 * minute, retry: 1 }

/** Apps that exist and work. A platform from before the later columns is asked for fewer. */
async function readApps(columns: string, olderColumns: string, signal: AbortSignal): Promise<AppRow[]> {
  const apps = (selected: string) =>
    backendClient
      .from('app_registry')
      .select(selected)
      .eq('is_core_eligible', true)
      .in('status', ['online', 'degraded'])
      .abortSignal(signal)
  const found = await apps(columns).eq('is_onboarding_visible', true).overrideTypes<AppRow[], { merge: false }>()
  if (!found.error) return found.data
  if (found.error.code !== '42703') throw found.error
  const { data } = await apps(olderColumns).overrideTypes<AppRow[], { merge: false }>().throwOnError()
  return data
}

const appIdsQuery = queryOptions({
  queryKey: ['app-registry-all-ids'],
  queryFn: ({ signal }) => readApps('id, master_slug, name', 'id, master_slug, name', signal),
  select: (rows) => dedupeAppsBySlug(rows).map(idOf).filter(Boolean),
  ...timings,
})

const appMetaQuery = queryOptions({
  queryKey: ['app-registry-meta'],
  queryFn: ({ signal }) =>
    readApps(
      'id, master_slug, name, icon, is_beta, category, readiness',
      'id, master_slug, name, icon, category',
      signal,
    ),
  select: appMetaOf,
  ...timings,
})

const noIds: string[] = []
const noMeta: ReadonlyMap<string, AppMeta> = new Map()

/** The ids of all apps that exist; none until they are read. */
export const useAppRegistryIds = (): string[] => useQuery(appIdsQuery).data ?? noIds

/** What the catalogue says of each app, by its id. */
export const useAppRegistryMeta = (): ReadonlyMap<string, AppMeta> => useQuery(appMetaQuery).data ?? noMeta
