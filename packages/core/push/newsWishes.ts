import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export const channels = ['in_app', 'push', 'email'] as const
export type Channel = (typeof channels)[number]
/** Where a person hears of one kind of news. */
export type Wishes = { category: string } & Record<Channel, boolean>

/** Kept by person: the next one at this browser has wishes of their own. */
export const notificationPreferencesQuery = (userId: string) =>
  queryOptions({
    queryKey: ['notification-preferences', userId],
    queryFn: async ({ signal }): Promise<Wishes[]> => {
      const { data } = await backendClient.rpc('my_notification_preferences').abortSignal(signal).throwOnError()
      return data
    },
  })

/** Every pair, channel by channel. */
export const preferenceRows = (wishes: Wishes[]) =>
  channels.flatMap((channel) => wishes.map(({ category, [channel]: enabled }) => ({ channel, category, enabled })))

export async function saveNotificationPreferences(wishes: Wishes[]): Promise<void> {
  await backendClient.rpc('save_notification_preferences', { p_preferences: preferenceRows(wishes) }).throwOnError()
}
