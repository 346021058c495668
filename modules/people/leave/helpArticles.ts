import { ownLeaveAddress } from '~/shared/people/employee'
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'ask-for-leave',
    order: 175,
    topic: 'work',
    title: text('help:leave.title', 'Ask for leave'),
    patterns: [/\b(leave|holidays?|vacations?|days? off|time off|sick|ill|home office|work from home)\b/i],
    requiredAppIds: ['hr'],
    answer: text(
      'help:leave.answer',
      `1. Open **Home › My HR**, choose **Leave** and press **Ask for leave**
2. Choose the kind and the days. Half a day is fine, and a home office can come back every week
3. Press **Send request**. Your manager is told, and you find the answer in **Catch Up**

There you also see how many days you have left. A medical certificate goes with the request: open it and press **Add certificate**. Only HR and you can read it.`,
    ),
    actions: [{ label: text('help:leave.open', 'Open My HR'), href: ownLeaveAddress }],
  },
]
