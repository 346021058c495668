import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { notificationItem, requestItem } from './catchUp'
import { requestsQuery } from './requestsData'
import { useNotificationList } from './useNotificationList'

/** News from all over the product, with what can be done to them. */
export function useNotificationCatchUp() {
  const list = useNotificationList()
  const { workspaces } = useCurrentWorkspace()
  const workspaceNames = new Map(workspaces.length > 1 ? workspaces.map(({ id, name }) => [id, name]) : [])
  return { ...list, workspaceNames, items: list.notifications.map((one) => notificationItem(one, workspaceNames)) }
}

/** What the person is asked for, and what the product works on for them. */
export function useRequestCatchUp() {
  const { isAdmin } = useCurrentWorkspace()
  const query = useQuery(requestsQuery(useWorkspaceId(), useUserId(), isAdmin))
  return { query, items: (query.data ?? []).map(requestItem), isLoading: query.isPending }
}
