import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'trash',
    order: 134,
    topic: 'work',
    title: text('help:trash.title', 'Get back what was deleted'),
    patterns: [/\b(trash|bin|deleted?|restore|recover|undelete|get (it )?back|lost)\b/i],
    answer: text(
      'help:trash.answer',
      `Files, folders, designs, customers, deals, projects, tasks and wiki pages wait in the **Trash** for 30 days.

Open it from the three dots above a list, choose **Restore**, and the record is where it was. A file brings its folder along.`,
    ),
    actions: [{ label: text('help:trash.open', 'Open trash'), href: '/brand/dam/files/trash' }],
  },
]
