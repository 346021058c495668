/*
 * Describes the queries behind the library's start page, for useDashboard to run. Two of them call
 * database functions for one person in one workspace and wait until both ids are known. The third
 * reuses the shared collections query and only reorders and shortens its result.
 */
import { queryOptions } from '@tanstack/react-query'
import { collectionsQuery, type AssetCollection } from '~/modules/files/services/collectionsData'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

type Functions = Database['public']['Functions']
export type MyAsset = Functions['get_my_assets_by_status']['Returns'][number]
export type SharedWithMeItem = Functions['get_shared_with_me']['Returns'][number]

/**
 * First part of both keys below, and the same name that feature.tsx lists for its tables.
 */
const queryKey = 'dam-dashboard'

/** What the person brought or changed lately, and what they keep at hand. */
export const myAssetsQuery = (workspaceId: string, userId: string, daysBack = 7) =>
  queryOptions({
    queryKey: [queryKey, 'my-assets', userId, workspaceId, daysBack],
    // The signal ends the request when the query is cancelled. throwOnError turns a database error
    // into a rejection, without which the query would count as successful.
    queryFn: async ({ signal }) => {
      const asked = { p_user_id: userId, p_workspace_id: workspaceId, p_days_back: daysBack }
      return (await backendClient.rpc('get_my_assets_by_status', asked).abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '' && userId !== '',
    staleTime: 30_000,
  })

/** What colleagues opened to the person. */
export const sharedWithMeQuery = (workspaceId: string, userId: string, limit = 20) =>
  queryOptions({
    queryKey: [queryKey, 'shared-with-me', userId, workspaceId, limit],
    // Works as in myAssetsQuery. The limit goes to the database and is also in the key, so lists
    // of different lengths are cached apart.
    queryFn: async ({ signal }) => {
      const asked = { p_user_id: userId, p_workspace_id: workspaceId, p_limit: limit }
      return (await backendClient.rpc('get_shared_with_me', asked).abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '' && userId !== '',
    staleTime: 30_000,
  })

/** The collections that changed last. */
export const recentCollectionsQuery = (workspaceId: string, limit = 10) => ({
  ...collectionsQuery(workspaceId),
  staleTime: 30_000,
  // toSorted makes a copy, so the cached array that other readers may share keeps its order. Of 25
  // collections the ten changed last remain by default.
  select: (collections: AssetCollection[]) =>
    collections.toSorted((one, other) => other.updated_at.localeCompare(one.updated_at)).slice(0, limit),
})
