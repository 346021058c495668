import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'add-deal',
    order: 90,
    topic: 'customers',
    title: text('help:deal.title', 'Keep a deal up to date'),
    patterns: [/\b(deals?|pipeline|sales?|opportunit(y|ies)|close date|stage)\b/i],
    requiredPermission: 'crm',
    answer: text(
      'help:deal.answer',
      `**Customers › Deals** shows what you might sell, how far each sale has come and what it is worth.

- **New Deal** asks for a name, the customer, the value and the day on which it should close
- Drag its card to another stage, or choose **Move to** in the menu of the card
- On the page of a deal, click a value to change it
- Late deals are marked, so that nobody forgets to follow up`,
    ),
    actions: [{ label: text('help:deal.open', 'New Deal'), href: '/customers/deals?new' }],
  },
]
