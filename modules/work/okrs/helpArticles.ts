import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'okrs',
    order: 168,
    topic: 'work',
    title: text('help:okrs.title', 'Set goals for a quarter'),
    patterns: [/\b(okrs?|objectives?|key results?|goals?|quarter)\b/i],
    requiredPermission: 'projects',
    answer: text(
      'help:okrs.answer',
      `**Home › OKRs** holds what you want to reach in a quarter.

- Press **New Objective** and write down how you will know that it is reached
- Say for each key result whether it is on track
- Open a key result to link the projects that serve it. What is at risk then shows in **My Work**`,
    ),
    actions: [{ label: text('help:okrs.open', 'Open OKRs'), href: '/essentials/flow/okrs' }],
  },
]
