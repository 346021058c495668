import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'catch-up',
    order: 130,
    topic: 'work',
    title: text('help:catchUp.title', 'Catch up with what happened'),
    patterns: [/\b(notifications?|news|catch up|mentions?|mentioned|missed|bell|unread)\b/i],
    answer: text(
      'help:catchUp.answer',
      `The bell opens **Catch Up** over any page: mentions, approvals, unread email, today’s meetings and your tasks, urgent things first.

- Click an entry to go to what it is about, even in another workspace
- \`J\` and \`K\` move through the list, \`E\` marks an entry as done
- Reply, accept an invitation or put something off until tomorrow with the buttons of its line`,
    ),
  },
]
