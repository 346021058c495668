import { Bell, BellOff, Check, Hash, SquareArrowOutUpRight, UserMinus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { openCentre } from '~/modules/chat/dock/openCentre'
import type { FollowedThread } from './threadListData'

type Props = {
  thread: FollowedThread
  onJumpToChannel?: (thread: FollowedThread) => void
  onToggleMute: (threadId: string, isMuted: boolean) => void
  onUnfollow: (threadId: string) => void
  onMarkRead: (threadId: string, latestReplyId: string) => void
}

export function ThreadRowMenu({ thread, onJumpToChannel, onToggleMute, onUnfollow, onMarkRead }: Props) {
  const { t } = useTranslation('chat')
  const { thread_id, latest_reply_id, channel_id, has_unread, is_muted } = thread
  return (
    <MoreMenu
      size="xs"
      entries={[
        {
          label: t('threads.openInNewWindow', 'Open in new window'),
          icon: SquareArrowOutUpRight,
          onSelect: () => openCentre(t, { channelId: channel_id, thread: thread_id }),
        },
        'line',
        has_unread && {
          label: t('threads.markAsRead', 'Mark as read'),
          icon: Check,
          onSelect: () => onMarkRead(thread_id, latest_reply_id),
        },
        {
          label: is_muted ? t('threads.unmuteThread', 'Unmute thread') : t('threads.muteThread', 'Mute thread'),
          icon: is_muted ? Bell : BellOff,
          onSelect: () => onToggleMute(thread_id, !is_muted),
        },
        onJumpToChannel && {
          label: t('threads.jumpToChannel', 'Jump to channel'),
          icon: Hash,
          onSelect: () => onJumpToChannel(thread),
        },
        'line',
        {
          label: t('threads.unfollowThread', 'Unfollow thread'),
          icon: UserMinus,
          danger: true,
          onSelect: () => onUnfollow(thread_id),
        },
      ]}
    />
  )
}
