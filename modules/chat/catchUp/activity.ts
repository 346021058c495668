import type { Translate } from '~/packages/core/translations'

export type ActivityKind =
  | 'dm'
  | 'mention'
  | 'thread_reply'
  | 'reaction'
  | 'meeting'
  | 'huddle'
  | 'reminder'
  | 'invitation'
  | 'recording'

/** Something that a colleague did and that concerns the person. */
export type ActivityItem = {
  id: string
  type: ActivityKind
  /** Of a meeting the news, which lead to it; of a recording that itself. */
  channel_id: string
  message_id: string | null
  parent_id: string | null
  user_id: string
  content: string | null
  emoji: string | null
  created_at: string
  is_read: boolean
  is_cleared: boolean
}

/** What a colleague did, after their name. Conversations have no name of their own. */
export function activitySentence({ type }: Pick<ActivityItem, 'type'>, channel: string, t: Translate): string {
  if (type === 'huddle' && !channel) return t('activity.huddleHere', 'started a huddle')
  const names = { channel: channel || t('activity.aChannel', 'a channel') }
  if (type === 'recording') return t('activity.recording', 'watched your recording')
  if (type === 'meeting') return t('activity.meeting', 'invited you to a meeting')
  if (type === 'reminder') return t('activity.reminder', 'wrote what you wanted to come back to')
  if (type === 'huddle') return t('activity.huddle', 'started a huddle in #{{channel}}', names)
  if (type === 'dm') return t('activity.dm', 'sent you a message')
  if (type === 'mention') return t('activity.mention', 'mentioned you in #{{channel}}', names)
  if (type === 'thread_reply' && !channel) return t('activity.threadReplyHere', 'replied in a thread')
  if (type === 'reaction' && !channel) return t('activity.reactionHere', 'reacted to your message')
  if (type === 'thread_reply') return t('activity.threadReply', 'replied in a thread in #{{channel}}', names)
  if (type === 'reaction') return t('activity.reaction', 'reacted to your message in #{{channel}}', names)
  return t('activity.invitation', 'invited you to #{{channel}}', names)
}
