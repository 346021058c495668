import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  website_order: { titles: [text('notices:websiteOrder', 'New order: {{number}}')] },
} satisfies Kinds
