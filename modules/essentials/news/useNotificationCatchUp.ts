import { use } from 'react'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { MentionsStandBelow } from '~/shared/nav/catchUpSheet'
import { notificationItem } from './catchUp'
import { chatCardTypes } from './notifications'
import { useNotificationList } from './useNotificationList'

/** News from all over the product, with what can be done to them. */
export function useNotificationCatchUp() {
  const list = useNotificationList()
  const { workspaces } = useCurrentWorkspace()
  const workspaceNames = new Map(workspaces.length > 1 ? workspaces.map(({ id, name }) => [id, name]) : [])
  const hasMentions = !use(MentionsStandBelow)
  const shown = list.notifications.filter(({ type }) => hasMentions || !chatCardTypes.includes(type ?? ''))
  return { ...list, workspaceNames, items: shown.map((one) => notificationItem(one, workspaceNames)) }
}
