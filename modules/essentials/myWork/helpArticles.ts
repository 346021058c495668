import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'my-tasks',
    order: 160,
    topic: 'work',
    title: text('help:tasks.title', 'Plan your tasks'),
    patterns: [/\b(tasks?|to-?dos?|reminders?|my work|due)\b/i],
    requiredPermission: 'projects',
    answer: text(
      'help:tasks.answer',
      `**My Work** lists your tasks by the day on which they are due, late ones first, and with them what colleagues wait for: approvals, requests, comments that name you, and goals at risk.

- Type into the line at the top and press Enter for a new task
- Click a day to move the task, a face to give it to somebody else
- Tick it when it is done`,
    ),
    actions: [{ label: text('help:tasks.open', 'Open my work'), href: '/essentials/flow/dashboard' }],
  },
]
