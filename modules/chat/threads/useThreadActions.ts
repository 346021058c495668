import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showFailure } from '~/shared/notices/showFailure'
import { refreshNews } from '~/modules/chat/catchUp/newsData'
import { markThreadRead, setFollowing } from '~/modules/chat/conversation/threadsData'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import type { FollowedThread } from './threadListData'

/** What can be done with a thread out of the list. */
export function useThreadActions() {
  const { t } = useTranslation('chat')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const { open } = useChatHost()
  const act = async (work: Promise<void>, failureTitle?: string) => {
    try {
      await work
    } catch (error) {
      showFailure(error, failureTitle)
    }
    void queryClient.invalidateQueries({ queryKey: ['thread-following'] })
    void queryClient.invalidateQueries({ queryKey: ['chat-unread-counts'] })
    await refreshNews(queryClient)
  }
  const follow = (threadId: string, isFollowing: boolean, isMuted: boolean) =>
    setFollowing(workspaceId, threadId, userId, { isFollowing, isMuted })
  return {
    onJumpToChannel: ({ channel_id: channelId, thread_id: messageId }: FollowedThread) =>
      void open({ channelId, messageId }),
    onToggleMute: (threadId: string, isMuted: boolean) =>
      void act(follow(threadId, true, isMuted), t('thread.muteFailed', 'Failed to mute thread')),
    onUnfollow: (threadId: string) =>
      void act(follow(threadId, false, false), t('thread.unfollowFailed', 'Failed to unfollow thread')),
    onMarkRead: (_threadId: string, latestReplyId: string) => void act(markThreadRead(latestReplyId)),
  }
}
