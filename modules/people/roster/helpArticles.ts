import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'
import { rosterAddress } from './roster'

export const helpArticles: HelpArticle[] = [
  {
    id: 'roster',
    order: 177,
    topic: 'work',
    title: text('help:roster.title', 'Find and swap your shifts'),
    patterns: [/\b(rosters?|rotas?|shifts?|swap)\b/i],
    requiredAppIds: ['hr'],
    answer: text(
      'help:roster.answer',
      `Your shifts are in **Operations › Roster**. To swap one, open it and press **Ask to swap**. It stays yours until a colleague takes it and a manager agrees.

HR plans there, too: click a free day to add a shift, drag one to move it, and hold Alt to copy it. On the keyboard, the arrows move from day to day, Space picks a shift up and puts it down, and ⌘C and ⌘V copy it.`,
    ),
    actions: [{ label: text('help:roster.open', 'Open Roster'), href: rosterAddress }],
  },
]
