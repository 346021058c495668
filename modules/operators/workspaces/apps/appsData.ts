/*
 * Holds the backend queries behind the apps screen: the app rows of a workspace, its hidden menu
 * items, and the catalogue shared by all workspaces. Their keys are a contract with
 * `useAppChanges`, which writes to the first and invalidates the first two by key.
 */
import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** What is switched in a workspace: whole apps, and single entries of the navigation. */
export const workspaceAppsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['workspace-apps-admin', workspaceId],
    // The signal lets `cancelQueries` abort a running request before rows are changed in the
    // cache.
    queryFn: async ({ signal }) => {
      const apps = backendClient.from('workspace_apps').select('app_id, enabled, is_core_app, updated_at')
      return (await apps.eq('workspace_id', workspaceId).abortSignal(signal).throwOnError()).data
    },
  })

/**
 * Only rows that are switched off are fetched, so an item without a row is not in the answer.
 */
export const hiddenItemsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['workspace-nav-items-admin', workspaceId],
    queryFn: async ({ signal }) => {
      const items = backendClient.from('workspace_nav_items').select('nav_item_id').eq('enabled', false)
      const { data } = await items.eq('workspace_id', workspaceId).abortSignal(signal).throwOnError()
      return data.map((item) => item.nav_item_id)
    },
  })

export const catalogueQuery = queryOptions({
  queryKey: ['app-catalogue-admin'],
  queryFn: async ({ signal }) => {
    const apps = backendClient
      .from('app_registry')
      .select('id, name, description, icon, category')
      .is('master_slug', null)
      .order('display_order')
    return (await apps.abortSignal(signal).throwOnError()).data
  },
})
