import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { supportInboxUnreadQuery } from './supportInbox'

/** Undefined until it is known. */
export function useSupportInboxUnread() {
  const { data: unreadCount } = useQuery(supportInboxUnreadQuery(useWorkspaceId()))
  return { unreadCount }
}
