import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

const table = () => backendClient.from('user_sessions')
const columns =
  'id, device_type, browser, os, location_city, location_country, created_at, last_activity_at, is_suspicious, revoked_at'

/** Where the person is signed in, the latest first. */
export const ownDevicesQuery = (userId: string) =>
  queryOptions({
    queryKey: ['own-devices', userId, 'open'],
    queryFn: async ({ signal }) => {
      const open = table().select(columns).eq('user_id', userId).is('revoked_at', null)
      const { data } = await open.order('last_activity_at', { ascending: false }).abortSignal(signal).throwOnError()
      return data
    },
  })

/** The last times that somebody signed in, also where that has ended. */
export const latestSignInsQuery = (userId: string) =>
  queryOptions({
    queryKey: ['own-devices', userId, 'latest'],
    queryFn: async ({ signal }) => {
      const all = table().select(columns).eq('user_id', userId)
      const latest = all.order('created_at', { ascending: false }).limit(10)
      const { data } = await latest.abortSignal(signal).throwOnError()
      return data
    },
  })

/** Signs a device out at once. */
export async function revokeSession(id: string): Promise<void> {
  const end = { revoked_at: new Date().toISOString(), revoked_reason: 'user_revoked' }
  await table().update(end).eq('id', id).select('id').single().throwOnError()
}
