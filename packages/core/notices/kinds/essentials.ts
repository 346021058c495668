import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  approval_: {
    titles: [
      text('notices:approvalWanted', '{{subject}} waits for your approval'),
      text('notices:approvalGiven', '{{name}} approved {{subject}}'),
      text('notices:approvalRefused', '{{name}} rejected {{subject}}'),
      text('notices:approvalLate', 'Nobody answered in time: {{subject}}'),
      text('notices:approvalComment', '{{name}} wrote about {{subject}}'),
    ],
    details: [
      text('notices:approvalAgain', 'You can ask again'),
      text('notices:approvalHolds', 'It holds until {{day}}'),
    ],
  },
} satisfies Kinds
