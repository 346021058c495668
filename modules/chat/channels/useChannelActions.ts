import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showFailure } from '~/shared/notices/showFailure'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { type ChatChannel, isGroup } from './channel'
import {
  addMembers,
  channelsQuery,
  createDirectMessage,
  handOver,
  leaveChannel,
  removeMember,
  updateChannel,
  updateMembership,
} from './channelsData'

/** What people do with a channel. Answers whether it was done; why not is told. */
export function useChannelActions() {
  const queryClient = useQueryClient()
  const { t } = useTranslation('chat')
  const { open } = useChatHost()
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const { queryKey } = channelsQuery(workspaceId)

  const act = async (work: () => Promise<unknown>): Promise<boolean> => {
    try {
      await work()
      await Promise.all(
        [queryKey, ['chat-channel'], ['chat-channel-members'], ['chat-public-channels']].map((key) =>
          queryClient.invalidateQueries({ queryKey: key }),
        ),
      )
      return true
    } catch (error) {
      // What was shown at once goes back.
      void queryClient.invalidateQueries({ queryKey })
      showFailure(error)
      return false
    }
  }
  const wish = (channel: ChatChannel, wishes: Parameters<typeof updateMembership>[2]) => {
    queryClient.setQueryData(queryKey, (channels) =>
      channels?.map((one) => (one.id === channel.id ? ({ ...one, ...wishes } as ChatChannel) : one)),
    )
    return act(() => updateMembership(channel.id, userId, wishes))
  }

  return {
    change: (channel: ChatChannel, changes: Parameters<typeof updateChannel>[1]) =>
      act(() => updateChannel(channel.id, changes)),
    wish,
    join: (channelId: string) => act(() => addMembers(workspaceId, channelId, [userId])),
    add: (channel: ChatChannel, people: string[]) => act(() => addMembers(workspaceId, channel.id, people)),
    remove: (channel: ChatChannel, person: string) => act(() => removeMember(channel.id, person)),
    handOver: (channel: ChatChannel, person: string) => act(() => handOver(channel.id, person)),
    leave: async (channel: ChatChannel) => {
      const isClosed = channel.type !== 'public' && !channel.is_default
      const question = {
        title: isGroup(channel)
          ? t('leaveGroupTitle', 'Leave this conversation?')
          : t('leaveTitle', 'Leave {{name}}?', { name: channel.name }),
        text: t('leaveText', 'You can only come back when somebody adds you.'),
        action: t('leave', 'Leave'),
        danger: false,
      }
      if (isClosed && !(await askToConfirm(question))) return
      if (await act(() => leaveChannel(channel.id))) await open({}, { replace: true })
    },
    /** Until somebody writes again. */
    hide: async (channel: ChatChannel) => {
      if (await wish(channel, { hidden_at: new Date().toISOString() })) await open({}, { replace: true })
    },
    restore: (channel: ChatChannel) => act(() => updateChannel(channel.id, { is_archived: false })),
    archive: async (channel: ChatChannel) => {
      const question =
        channel.type === 'direct'
          ? {
              title: t('channel.deleteGroupChatTitle', 'Delete group chat?'),
              text: t('channel.deleteGroupChatBody', 'This group conversation will be removed for its members.'),
              action: t('channel.deleteGroupChat', 'Delete group chat'),
            }
          : {
              title: t('channel.archiveConfirmTitle', 'Archive channel?'),
              text: t(
                'channel.archiveConfirmBody',
                'This will archive #{{name}}. Members can no longer post until it is restored.',
                { name: channel.name },
              ),
              action: t('channel.archiveChannel', 'Archive channel'),
            }
      if (!(await askToConfirm(question))) return
      if (!(await act(() => updateChannel(channel.id, { is_archived: true })))) return
      await open({}, { replace: true })
    },
    writeTo: async (people: string[], groupName?: string) => {
      try {
        const id = await createDirectMessage(workspaceId, people, groupName)
        await queryClient.invalidateQueries({ queryKey })
        await open({ channelId: id })
        return true
      } catch (error) {
        showFailure(error, t('dm.startFailed', 'Failed to start conversation'))
        return false
      }
    },
  }
}
