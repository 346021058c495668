import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'work-offline',
    order: 180,
    topic: 'work',
    title: text('help:offline.title', 'Work without a connection'),
    patterns: [/\b(offline|connection|no internet|train|plane|sync\w*)\b/i],
    answer: text(
      'help:offline.answer',
      `What you change without a connection is kept in this browser and sent as soon as the connection is back. The amber number in the top bar counts what waits.

Before a journey, open **Settings › Offline & sync** and press **Download workspace**, so that lists open without a connection too.`,
    ),
    actions: [{ label: text('help:offline.open', 'Open offline & sync'), href: '/settings/offline' }],
  },
]
