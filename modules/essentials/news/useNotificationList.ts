import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { showToast } from '~/shared/ui/showToast'
import type { Notification } from './notifications'
import {
  deleteNotification,
  deleteReadNotifications,
  markAllRead,
  markRead,
  notificationsKey,
  takeBack,
  unreadCountQuery,
  unreadNotificationsQuery,
} from './notificationsData'
import { useCustomerAccess } from './useCustomerAccess'

/** The person's unread notifications, and what can be done with them. What is done leaves the list at once. */
export function useNotificationList() {
  const { t } = useTranslation('essentials')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const hasCustomers = useCustomerAccess()
  const list = unreadNotificationsQuery(userId, hasCustomers)
  const { queryKey: countKey } = unreadCountQuery(userId, hasCustomers)
  const query = useQuery(list)
  const mutationKey = [notificationsKey]

  /** Takes them from the list and from the number on the bell; answers those that were there. */
  const draw = async (isGone: (notification: Notification) => boolean) => {
    await queryClient.cancelQueries({ queryKey: [notificationsKey] })
    const before = queryClient.getQueryData(list.queryKey) ?? []
    const left = before.filter((notification) => !isGone(notification))
    queryClient.setQueryData(list.queryKey, left)
    queryClient.setQueryData(countKey, (count = 0) => Math.max(0, count - (before.length - left.length)))
    return before.filter(isGone)
  }
  const putBack = (gone: Notification[] = []) => {
    queryClient.setQueryData(list.queryKey, (left = []) => [...left, ...gone])
    queryClient.setQueryData(countKey, (count = 0) => count + gone.length)
  }
  /** Only after the last of several changes, or an answer to the first would bring the others back. */
  const refresh = (keys: string[]) => {
    if (queryClient.isMutating({ mutationKey }) > 1) return
    for (const key of keys) void queryClient.invalidateQueries({ queryKey: [notificationsKey, userId, key] })
  }
  const refreshAll = () => refresh(['unread', 'count', 'done'])

  const undo = useMutation({
    mutationKey,
    mutationFn: (which: Parameters<typeof takeBack>[1]) => takeBack(userId, which),
    onSettled: refreshAll,
  })

  const read = useMutation({
    mutationKey,
    mutationFn: ({ ids, moment }: { ids: string[]; moment: string }) => markRead(ids, moment),
    onMutate: ({ ids }) => draw(({ id }) => ids.includes(id)),
    onError: (_error, _values, gone) => putBack(gone),
    onSettled: () => refresh(['done']),
    meta: { failureTitle: t('catchUp.notDone', 'This could not be marked as done') },
  })
  const readAll = useMutation({
    mutationKey,
    mutationFn: (moment: string) => markAllRead(userId, hasCustomers, moment),
    onMutate: () => draw(() => true),
    onError: (_error, _moment, gone) => putBack(gone),
    onSuccess: (_answer, read_at) =>
      showToast({
        title: t('catchUp.allDone', 'Everything marked as done'),
        action: { label: t('catchUp.undo', 'Undo'), onClick: () => undo.mutate({ read_at }) },
      }),
    onSettled: refreshAll,
    meta: { failureTitle: t('catchUp.notDone', 'This could not be marked as done') },
  })
  const dismiss = useMutation({ mutationKey, mutationFn: deleteNotification, onSettled: refreshAll })
  const clearRead = useMutation({
    mutationKey,
    mutationFn: () => deleteReadNotifications(userId),
    onSettled: refreshAll,
  })

  return {
    query,
    notifications: query.data ?? [],
    unreadCount: query.data?.length ?? 0,
    isLoading: query.isLoading,
    /** Answers once the backend knows it; a failure is told elsewhere. */
    markRead: (ids: string[]) => read.mutateAsync({ ids, moment: new Date().toISOString() }).catch(() => undefined),
    markAllRead: () => readAll.mutate(new Date().toISOString()),
    bringBack: (id: string) => undo.mutate({ id }),
    dismiss: dismiss.mutate,
    clearRead: clearRead.mutate,
  }
}
