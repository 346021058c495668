import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'own-company',
    order: 200,
    topic: 'work',
    title: text('help:ownCompany.title', 'Set up your company'),
    patterns: [/\b(legal entit(y|ies)|our compan(y|ies)|registry extract|company register)\b/i],
    requiredPermission: 'finance',
    answer: text(
      'help:ownCompany.answer',
      `1. Open **Operations › Company**
2. Type in the details, look the company up in the public register, or drop its registry extract
3. Look over what is suggested and press **Save changes**

With several entities, choose one in the header of a page: its records follow.`,
    ),
    actions: [{ label: text('help:ownCompany.open', 'Company'), href: '/ops/entity' }],
  },
]
