import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  film_comment: { titles: [text('notices:designComment', '{{name}} commented on {{title}}')] },
} satisfies Kinds
