import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  campaign_stopped: {
    titles: [
      text('notices:campaignNotSent', 'Not sent: {{name}}'),
      text('notices:campaignNotTranslated', 'Not translated yet: {{name}}'),
    ],
    details: [
      text('notices:campaignNobody', 'Nobody was left who could get it'),
      text('notices:sequenceMailbox', 'Its mailbox can no longer send'),
    ],
    tellsRefusal: true,
  },
  post_not_published: {
    titles: [text('notices:postNotPublished', 'Post not published')],
    tellsRefusal: true,
  },
  sequence_stopped: {
    titles: [text('notices:sequencePaused', 'Sequence paused: {{name}}')],
    details: [
      text('notices:sequenceMailbox', 'Its mailbox can no longer send'),
      text('notices:sequenceList', 'Its list was deleted'),
    ],
  },
} satisfies Kinds
