import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  design_: {
    titles: [
      text('notices:designShared', '{{name}} shared “{{title}}” with you'),
      text('notices:designComment', '{{name}} commented on {{title}}'),
      text('notices:designApproved', '{{name}} approved {{title}}'),
      text('notices:designChanges', '{{name}} asked for changes to {{title}}'),
    ],
  },
} satisfies Kinds
