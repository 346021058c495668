import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'write-invoice',
    order: 100,
    topic: 'customers',
    title: text('help:invoice.title', 'Write an invoice'),
    patterns: [/\b(invoices?|bill|billing)\b/i],
    // Whoever asks for it mostly speaks of a customer as well.
    priority: 11,
    requiredPermission: 'sales',
    answer: text(
      'help:invoice.answer',
      `1. Press **+** in the top bar and choose **Invoice**
2. Choose the customer, and write down what they bought: the sums and the page beside them follow as you type
3. Press **Send invoice**. The customer gets an email with a link to it, and the list says when they have opened it

**Save draft** keeps it for later. **Customers › Invoices** shows what is still to be paid, and what is late.`,
    ),
    actions: [{ label: text('help:invoice.open', 'New Invoice'), href: '/customers/invoices/new' }],
  },
]
