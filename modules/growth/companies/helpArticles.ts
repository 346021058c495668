import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { asksHow } from '~/packages/core/help/questionWords'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'add-company',
    order: 80,
    topic: 'customers',
    title: text('help:company.title', 'Add a company'),
    patterns: [asksHow, /\b(company|companies|organi[sz]ations?|business|businesses|account)\b/i],
    requiredPermission: 'crm',
    answer: text(
      'help:company.answer',
      `1. Open **Customers › Companies** and press **New Company**
2. Type the name and, if there is one, the website. If the company is already there, you see it before you add it twice

Its page then gathers its people and everything that happened with them.`,
    ),
    actions: [{ label: text('help:company.open', 'New Company'), href: '/customers/companies?new' }],
  },
]
