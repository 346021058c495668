import { isRoleAtLeast } from '~/packages/core/rights/roles'
import { type ChatChannel, isGroup } from './channel'

type Facts = {
  type: 'dm' | 'group_chat' | 'channel'
  isMember: boolean
  /** The channel of all colleagues. */
  isGeneral: boolean
  workspaceRole: string | null | undefined
}

/** Who may hide, leave or archive a conversation. The database holds to the same. */
export function conversationActionRules({ type, isMember, isGeneral, workspaceRole }: Facts) {
  const isAdmin = isRoleAtLeast(workspaceRole, 'admin')
  const canArchive = {
    dm: false,
    group_chat: isMember && isAdmin,
    channel: isGeneral ? workspaceRole === 'owner' : isAdmin,
  }
  return {
    canHide: type === 'dm' && isMember,
    canLeave: isMember && (type === 'group_chat' || (type === 'channel' && !isGeneral)),
    canArchive: canArchive[type],
  }
}

export const factsOf = (channel: ChatChannel, workspaceRole: Facts['workspaceRole']): Facts => ({
  type: channel.type !== 'direct' ? 'channel' : isGroup(channel) ? 'group_chat' : 'dm',
  isMember: channel.role !== null,
  isGeneral: channel.is_default ?? false,
  workspaceRole,
})
