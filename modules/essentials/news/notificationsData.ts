import { queryOptions } from '@tanstack/react-query'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { frameAnswer } from '~/packages/core/workspace/frameAnswer'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { ownChange } from '~/shared/live/ownChanges'
import { chatMessageTypes, customerRecordTypes, type Notification } from './notifications'

/** Everything that is known of a person's notifications, in all their workspaces. */
export const notificationsKey = 'omnar-notifications'

const columns =
  'id, type, title, message, priority, link, related_entity_type, related_entity_id, workspace_id, is_read, read_at, created_at, details, source:profiles!notifications_source_user_id_fkey(display_name, avatar_url)'

const noMessages = `type.is.null,type.not.in.(${chatMessageTypes})`
const noCustomers = `related_entity_type.is.null,related_entity_type.not.in.(${customerRecordTypes})`

/** News of customers reach only those who work with customers. */
const shownTo = (hasCustomers: boolean) => (hasCustomers ? noMessages : `and(or(${noMessages}),or(${noCustomers}))`)

/** The same for numbers that are known by kind. */
const countShown = (
  news: (Pick<Notification, 'type' | 'related_entity_type'> & { count: number })[],
  hasCustomers: boolean,
) =>
  news
    .filter(({ type }) => !chatMessageTypes.includes(type ?? ''))
    .filter(({ related_entity_type: about }) => hasCustomers || !customerRecordTypes.includes(about ?? ''))
    .reduce((sum, { count }) => sum + count, 0)

export function unreadNotificationsQuery(userId: string, hasCustomers: boolean) {
  return queryOptions({
    queryKey: [notificationsKey, userId, 'unread', hasCustomers],
    queryFn: ({ queryKey, signal }): Promise<Notification[]> => {
      const unread = fetchAllRows(() =>
        backendClient
          .from('notifications')
          .select(columns)
          .eq('user_id', userId)
          .eq('is_read', false)
          .or(shownTo(hasCustomers))
          .order('created_at', { ascending: false })
          .order('id')
          .abortSignal(signal),
      )
      return keepForOffline(`news:${userId}`, queryKey, unread)
    },
  })
}

/** The one that a notice of the browser was about, if it is still there. */
export async function fetchNotification(id: string): Promise<Notification | null> {
  const { data } = await backendClient.from('notifications').select(columns).eq('id', id).maybeSingle().throwOnError()
  return data
}

export function unreadCountQuery(userId: string, hasCustomers: boolean) {
  return queryOptions({
    queryKey: [notificationsKey, userId, 'count', hasCustomers],
    queryFn: ({ queryKey, signal }): Promise<number> => {
      const read = async () => {
        const news = await frameAnswer('news')
        if (news) return countShown(news, hasCustomers)
        const { count } = await backendClient
          .from('notifications')
          .select('id', { count: 'exact', head: true })
          .eq('user_id', userId)
          .eq('is_read', false)
          .or(shownTo(hasCustomers))
          .abortSignal(signal)
          .throwOnError()
        return count ?? 0
      }
      return keepForOffline(`news-count:${userId}`, queryKey, read())
    },
    enabled: userId !== '',
  })
}

/** Unread news of approvals that stand in the feed by themselves. */
export function askedTwiceQuery(userId: string, approvals: string[]) {
  return queryOptions({
    queryKey: [notificationsKey, userId, 'count', 'asked', approvals],
    queryFn: async ({ signal }): Promise<number> => {
      const { count } = await backendClient
        .from('notifications')
        .select('id', { count: 'exact', head: true })
        .eq('user_id', userId)
        .eq('is_read', false)
        .eq('type', 'approval_requested')
        .in('related_entity_id', approvals)
        .abortSignal(signal)
        .throwOnError()
      return count ?? 0
    },
    enabled: approvals.length > 0,
  })
}

/** What was done last, to look at again or to take back. */
export function doneNotificationsQuery(userId: string) {
  return queryOptions({
    queryKey: [notificationsKey, userId, 'done'],
    queryFn: async ({ signal }): Promise<Notification[]> => {
      const { data } = await backendClient
        .from('notifications')
        .select(columns)
        .eq('user_id', userId)
        .eq('is_read', true)
        .or(noMessages)
        .order('read_at', { ascending: false, nullsFirst: false })
        .limit(200)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
}

/** All that were marked at one moment carry it, so that they can be taken back together. */
export async function markRead(ids: string[], read_at: string): Promise<void> {
  const rows = backendClient.from('notifications').update({ is_read: true, read_at }).in('id', ids)
  await ownChange(
    rows
      .select('id, updated_at')
      .throwOnError()
      .then(({ data }) => data),
  )
}

export async function markAllRead(userId: string, hasCustomers: boolean, read_at: string): Promise<void> {
  await backendClient
    .from('notifications')
    .update({ is_read: true, read_at })
    .eq('user_id', userId)
    .eq('is_read', false)
    .or(shownTo(hasCustomers))
    .throwOnError()
}

/** One of them, or all that were marked at a moment. */
export async function takeBack(userId: string, which: { id: string } | { read_at: string }): Promise<void> {
  const rows = backendClient.from('notifications').update({ is_read: false, read_at: null })
  await rows.eq('user_id', userId).match(which).throwOnError()
}

export async function deleteNotification(id: string): Promise<void> {
  await backendClient.from('notifications').delete().eq('id', id).throwOnError()
}

export async function deleteReadNotifications(userId: string): Promise<void> {
  await backendClient.from('notifications').delete().eq('user_id', userId).eq('is_read', true).throwOnError()
}
