import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'
import { timeAddress } from './timeData'

export const helpArticles: HelpArticle[] = [
  {
    id: 'record-hours',
    order: 176,
    topic: 'work',
    title: text('help:hours.title', 'Record your hours'),
    patterns: [/\b(time ?sheets?|timer|clock (in|out)|record\w* (my )?(hours|time)|working (hours|time)|overtime)\b/i],
    requiredAppIds: ['time-attendance'],
    answer: text(
      'help:hours.answer',
      `1. Open **Operations › My time** and press **Start**. The same timer runs on your phone and your computer
2. Say what you work on, at the latest when you press **Stop**
3. Forgot it? Press **+** at a day and type the times as they come: 930 is half past nine

At the end of the week press **Hand in week**. Managers find the hours of their people under **Team**, **Reports** and **Review**.`,
    ),
    actions: [{ label: text('help:hours.open', 'Open My time'), href: timeAddress }],
  },
]
