/*
 * Fetches the phone apps and the bundles of one app, under the keys that are invalidated after an
 * act.
 */
import { queryOptions } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'
import type { Bundle } from './phoneApps'

export const phoneAppsQuery = queryOptions({
  queryKey: ['ota-admin-apps'],
  queryFn: async () => {
    // An answer without these fields reads as not connected and without apps.
    const { is_connected = false, apps = [] } = await callFunction('ota-admin', { action: 'apps' })
    return { is_connected, apps }
  },
})

/**
 * Each app has its own cache entry, and an empty id fetches nothing.
 */
export const bundlesQuery = (appId: string) =>
  queryOptions({
    queryKey: ['ota-admin-bundles', appId],
    queryFn: async (): Promise<Bundle[]> => callFunction('ota-admin', { action: 'bundles', app_id: appId }, 'bundles'),
    enabled: appId !== '',
  })
