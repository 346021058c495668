import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { asksHow, asksWhere } from '~/packages/core/help/questionWords'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'add-contact',
    order: 60,
    topic: 'customers',
    title: text('help:contact.title', 'Add a contact'),
    patterns: [asksHow, /\b(contacts?|customers?|clients?|person)\b/i],
    requiredPermission: 'crm',
    answer: text(
      'help:contact.answer',
      `1. Open **Customers › Contacts** and press **New Contact**
2. Type name and email address. If the address is known already, you see whose it is
3. Choose the company, or create it in the same field

Everything else is filled in on the contact’s own page: click a value and type.`,
    ),
    actions: [{ label: text('help:contact.open', 'New Contact'), href: '/customers/contacts?new' }],
  },
  {
    id: 'find-contact',
    order: 70,
    topic: 'customers',
    title: text('help:contacts.title', 'Find and filter contacts'),
    patterns: [asksWhere, /\b(contacts?|customers?|clients?)\b/i],
    requiredPermission: 'crm',
    answer: text(
      'help:contacts.answer',
      'Open **Customers › Contacts**. Search by name or address, and narrow the list with **Filter**. The address of the page holds search and filters: copy it, and a colleague sees the same list.',
    ),
    actions: [{ label: text('help:contacts.open', 'Open contacts'), href: '/customers/contacts' }],
  },
]
