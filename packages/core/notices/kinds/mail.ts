import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  mail_reviewed: {
    titles: [
      text('notices:mailProposals', 'Your assistant has proposals for your inbox'),
      text('notices:mailTidied', 'Your assistant has tidied your inbox'),
      text('notices:mailNothing', 'Your assistant found nothing to do in your inbox'),
    ],
  },
  mail_handed_on: {
    titles: [text('notices:mailHandedOn', '{{name}} has left, and their new email comes to you')],
  },
} satisfies Kinds
