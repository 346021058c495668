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
      `Your shifts stand in **Operations › Roster**. To swap one, open it and press **Ask to swap**. It stays yours until a colleague takes it and a manager agrees.

HR plans there, too: click a free day to add a shift, drag one to move it, and hold Alt to copy it. By keys, the arrows walk, Space lifts a shift and puts it down, ⌘C and ⌘V copy it.`,
    ),
    actions: [{ label: text('help:roster.open', 'Open Roster'), href: rosterAddress }],
  },
]
