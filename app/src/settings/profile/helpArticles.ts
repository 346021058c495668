import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'own-profile',
    order: 150,
    topic: 'account',
    title: text('help:profile.title', 'Change your photo, name or language'),
    patterns: [/\b(profile|photo|avatar|my name|job title|language|norwegian|translate the app)\b/i],
    answer: text(
      'help:profile.answer',
      'Open **Settings › Profile**. A new photo and another language hold at once; name, job title and phone after **Save changes**.',
    ),
    actions: [{ label: text('help:profile.open', 'Open your profile'), href: '/settings/profile' }],
  },
]
