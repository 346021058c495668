import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Bell, BellOff, BellRing } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { refreshNews } from '~/modules/chat/catchUp/newsData'
import { followingQuery, setFollowing } from './threadsData'

/** Whether one hears of new answers. Only who follows a thread can mute it. */
export function ThreadButtons({ threadId }: { threadId: string }) {
  const { t } = useTranslation('chat')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const query = followingQuery(threadId, userId)
  const { data: followed, isPending } = useQuery(query)
  const isFollowing = Boolean(followed)
  const isMuted = followed?.is_muted ?? false
  const change = (failureTitle: string) => ({
    mutationFn: (wish: { isFollowing: boolean; isMuted: boolean }) => setFollowing(workspaceId, threadId, userId, wish),
    meta: { failureTitle },
    onSettled: () =>
      Promise.all([queryClient.invalidateQueries({ queryKey: query.queryKey }), refreshNews(queryClient)]),
  })
  const follow = useMutation(
    change(
      isFollowing
        ? t('thread.unfollowFailed', 'Failed to unfollow thread')
        : t('thread.followFailed', 'Failed to follow thread'),
    ),
  )
  const mute = useMutation(change(t('thread.muteFailed', 'Failed to mute thread')))
  const isBusy = isPending || follow.isPending || mute.isPending
  return (
    <>
      <Button
        size="sm"
        variant="ghost"
        icon={isFollowing ? BellRing : Bell}
        disabled={isBusy}
        onClick={() => follow.mutate({ isFollowing: !isFollowing, isMuted: false })}
      >
        {isFollowing ? t('thread.following', 'Following') : t('thread.follow', 'Follow')}
      </Button>
      <IconButton
        size="sm"
        icon={BellOff}
        label={isMuted ? t('thread.unmute', 'Unmute') : t('thread.mute', 'Mute')}
        aria-pressed={isMuted}
        disabled={isBusy || !isFollowing}
        onClick={() => mute.mutate({ isFollowing: true, isMuted: !isMuted })}
      />
    </>
  )
}
