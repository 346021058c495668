import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'digital-card',
    order: 180,
    topic: 'account',
    title: text('help:digitalCard.title', 'Make a digital business card'),
    patterns: [/\b(business card|digital card|vcard|contact file|visiting card)\b/i],
    answer: text(
      'help:digitalCard.answer',
      'Under **Settings › Digital Card** you choose what your card shows. Download it as a contact file, and every phone can add you to its contacts.',
    ),
    actions: [{ label: text('help:digitalCard.open', 'Open Digital Card'), href: '/settings/digital-card' }],
  },
]
