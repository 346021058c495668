/*
 * Holds the help article on making deals from email, with the words that find it and a link to the
 * screen.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { asksHow } from '~/packages/core/help/questionWords'
import { text } from '~/packages/core/text'

/**
 * The word boundaries in the second pattern ask for whole words: "enquiries" and "lead" match,
 * "requesting" does not. Capitals make no difference.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'sales-intake',
    order: 95,
    topic: 'customers',
    title: text('help:intake.title', 'Make deals from email'),
    patterns: [asksHow, /\b(requests?|inquir(y|ies)|enquir(y|ies)|leads?|intake)\b/i],
    requiredPermission: 'crm',
    answer: text(
      'help:intake.answer',
      `Email to your sales address that sounds like a request waits in **Customers › Sales Intake**, with how likely that is.

- **Make a deal** also adds the contact and the company, and puts the email into their history
- **Dismiss** asks for the reason. You find it again under **Dismissed**

Choose the address in **Settings › Department emails**.`,
    ),
    actions: [{ label: text('help:intake.open', 'Open Sales Intake'), href: '/customers/intake' }],
  },
]
