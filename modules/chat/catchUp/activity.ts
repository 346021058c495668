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

/** What a colleague did, with places for `who` and the `channel`. Conversations have no name of their own. */
export function activitySentence({ type }: Pick<ActivityItem, 'type'>, channel: string, t: Translate): string {
  if (type === 'recording') return t('common:activity.recording', '<b>{{who}}</b> watched your recording')
  if (type === 'meeting') return t('common:activity.meeting', '<b>{{who}}</b> invited you to a meeting')
  if (type === 'reminder') return t('common:activity.reminder', '<b>{{who}}</b> wrote what you wanted to come back to')
  if (type === 'dm') return t('common:activity.dm', '<b>{{who}}</b> sent you a message')
  if (!channel) {
    if (type === 'huddle') return t('common:activity.huddleHere', '<b>{{who}}</b> started a huddle')
    if (type === 'mention') return t('common:activity.mentionHere', '<b>{{who}}</b> mentioned you')
    if (type === 'thread_reply') return t('common:activity.threadReplyHere', '<b>{{who}}</b> replied in a thread')
    if (type === 'reaction') return t('common:activity.reactionHere', '<b>{{who}}</b> reacted to your message')
    return t('common:activity.invitationHere', '<b>{{who}}</b> invited you to a channel')
  }
  if (type === 'huddle') return t('common:activity.huddle', '<b>{{who}}</b> started a huddle in #{{channel}}')
  if (type === 'mention') return t('common:activity.mention', '<b>{{who}}</b> mentioned you in #{{channel}}')
  if (type === 'thread_reply')
    return t('common:activity.threadReply', '<b>{{who}}</b> replied in a thread in #{{channel}}')
  if (type === 'reaction')
    return t('common:activity.reaction', '<b>{{who}}</b> reacted to your message in #{{channel}}')
  return t('common:activity.invitation', '<b>{{who}}</b> invited you to #{{channel}}')
}
