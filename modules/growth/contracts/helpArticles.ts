/*
 * Holds the help article on contracts, with the questions it answers, the permission it requires
 * and a link to the companies.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { asksHow } from '~/packages/core/help/questionWords'
import { text } from '~/packages/core/text'

/**
 * The word pattern takes whole words in any case: "Renewals" matches, "renewing" doesn't. The
 * answer describes the renewal window and value change from contracts.ts in words, so it has to
 * follow when those change.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'customer-contracts',
    order: 85,
    topic: 'customers',
    title: text('help:contracts.title', 'Keep the contracts of a customer'),
    patterns: [asksHow, /\b(contracts?|agreements?|renewals?|renews?)\b/i],
    requiredPermission: 'crm',
    answer: text(
      'help:contracts.answer',
      `1. Open the company and choose **Contracts**
2. Drop the signed document there. Dates, value and terms are read from it
3. Clear the boxes of what you don’t want, press **Apply to the form** and correct what is wrong

A contract that begins around the end of another one renews it. Its row then shows by how much the value has changed.`,
    ),
    actions: [{ label: text('help:contracts.open', 'Open companies'), href: '/customers/companies' }],
  },
]
