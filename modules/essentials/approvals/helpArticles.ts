import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'answer-approvals',
    order: 140,
    topic: 'work',
    title: text('help:approvals.title', 'Answer an approval'),
    patterns: [/\b(approvals?|approve|reject|sign ?off)\b/i],
    answer: text(
      'help:approvals.answer',
      'Requests that need your approval are in **Home › Approvals**, with who asks and why. Press **Approve**, or **Decline** with a reason. Your earlier answers are listed below.',
    ),
    actions: [{ label: text('help:approvals.open', 'Open approvals'), href: '/essentials/flow/approvals' }],
  },
]
