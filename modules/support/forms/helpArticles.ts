/*
 * Supplies the help article on putting a form on a website, for people with the forms app and the
 * support permission. Its action uses formsAddress, so the button follows the list's address.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'
import { formsAddress } from './forms'

/**
 * The patterns ignore case and match whole words: "webform", "web forms" and "embedding a form"
 * all fit.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'webforms',
    order: 46,
    topic: 'customers',
    title: text('help:webforms.title', 'Put a form on your website'),
    patterns: [/\b(web ?forms?|contact forms?|forms? on|embed\w* a form|submissions?|quote requests?)\b/i],
    requiredAppIds: ['forms'],
    requiredPermission: 'support',
    answer: text(
      'help:webforms.answer',
      `1. Open **Customers › Forms** and press **New Form**
2. Add fields and drag them into order. A click on a field sets what it asks
3. Press **Publish**. Under **Share** you find its address, and the code for your website

What people send shows up under **Answers**. One click makes a ticket from it. To let one customer describe a job, press **+** at **Job requests** on a deal or a contact.`,
    ),
    actions: [{ label: text('help:webforms.open', 'Open Forms'), href: formsAddress }],
  },
]
