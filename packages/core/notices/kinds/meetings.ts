import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  recording_: { titles: [text('notices:designShared', '{{name}} shared “{{title}}” with you')] },
} satisfies Kinds
