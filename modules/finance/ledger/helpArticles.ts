import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'ledger',
    order: 210,
    topic: 'work',
    title: text('help:ledger.title', 'Keep your books'),
    patterns: [/\b(ledger|journal entr(y|ies)|bookkeeping|accounting|opening balances?|trial balance)\b/i],
    requiredPermission: 'finance',
    answer: text(
      'help:ledger.answer',
      `1. Open **Operations › Ledger**. The first time you choose your region and get its accounts
2. Press **New Entry**, choose accounts, and type debit and credit until both are equal
3. Press **Post entry**

What is posted stays. **Correct** on the page of an entry takes it back and lets you write it again. **Opening balances** brings the balances of your former books along, and **Reports** shows whether everything is even.`,
    ),
    actions: [{ label: text('help:ledger.open', 'Ledger'), href: '/finance/ledger' }],
  },
]
