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
      'Open **Settings › Profile**. A new photo or language shows at once. Press **Save changes** after you edit your name, job title or phone.',
    ),
    actions: [{ label: text('help:profile.open', 'Open your profile'), href: '/settings/profile' }],
  },
]
