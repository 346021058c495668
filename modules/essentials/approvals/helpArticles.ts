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
      `Requests that need your approval are in **Home › Approvals**. Open one to see what it is about, who asks and why.

- Press **Approve**, or **Reject** with a reason
- Under **⋯** you take a request over from others who were asked, or hand it on to a colleague
- Your own requests are under **Open**; there you can take them back`,
    ),
    actions: [{ label: text('help:approvals.open', 'Open approvals'), href: '/essentials/flow/approvals' }],
  },
]
