import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { coachKinds } from './notices'

/** Under the name by which live changes of news refresh all their lists. */
const newsKey = 'omnar-notifications'

export const coachNoticesQuery = (userId: string) =>
  backendQuery([newsKey, userId, 'coach'], () =>
    backendClient
      .from('notifications')
      .select('id, type, title, message, link, is_read, created_at, details')
      .eq('user_id', userId)
      .in('type', coachKinds)
      .order('created_at', { ascending: false })
      .order('id')
      .limit(100),
  )

export async function readNotices(ids: string[]): Promise<void> {
  const read = { is_read: true, read_at: new Date().toISOString() }
  await backendClient.from('notifications').update(read).in('id', ids).throwOnError()
}

type Row = Database['public']['Tables']['glinto_notification_preferences']['Row']
export type Preferences = Pick<Row, 'record_reminder' | 'post_reminder' | 'short_post_sent' | 'growth_plan'>
const all: Preferences = { record_reminder: true, post_reminder: true, short_post_sent: true, growth_plan: true }

const preferences = () => backendClient.from('glinto_notification_preferences')

export const preferencesQuery = (userId: string) =>
  queryOptions({
    queryKey: ['glinto-notification-preferences', userId],
    queryFn: async ({ signal }): Promise<Preferences> => {
      const own = preferences().select('record_reminder, post_reminder, short_post_sent, growth_plan')
      const { data } = await own.eq('user_id', userId).abortSignal(signal).maybeSingle().throwOnError()
      return data ?? all
    },
    enabled: userId !== '',
  })

export async function savePreferences(userId: string, wishes: Preferences): Promise<void> {
  const row = { user_id: userId, ...wishes, updated_at: new Date().toISOString() }
  await preferences().upsert(row, { onConflict: 'user_id' }).throwOnError()
}

/** Whether a phone of this person takes news. */
export async function hasNativePushToken(userId: string): Promise<boolean> {
  const phones = backendClient.from('glinto_push_tokens').select('id').eq('user_id', userId)
  const { data, error } = await phones.in('platform', ['ios', 'android']).limit(1)
  if (error) console.warn('[NotificationPrompt] Error checking push tokens:', error)
  return (data?.length ?? 0) > 0
}
