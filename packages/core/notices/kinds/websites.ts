import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  website_order: {
    titles: [
      text('notices:websiteOrder', 'New order: {{number}}'),
      text('notices:notPaidBack', '{{number}} is not paid back yet'),
      text('notices:orderWaits', '{{number}} waits for an exchange rate'),
    ],
    details: [
      text('notices:notPaidBackText', 'Give the money back at Stripe'),
      text('notices:tillWaitsText', 'It is not in the ledger yet'),
    ],
  },
  website_domain: {
    titles: [
      text('notices:domainRefunded', 'Payment refunded: {{domain}}'),
      text('notices:domainEnds', 'Renew {{domain}} before {{date}}'),
    ],
    details: [text('notices:registrarSilent', 'The registrar did not answer')],
  },
} satisfies Kinds
