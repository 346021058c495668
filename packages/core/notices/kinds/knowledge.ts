import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  knowledge_import: {
    titles: [
      text('notices:pageIngested', 'Ingested {{count}} page into the knowledge base'),
      text(
        'notices:pagesIngestedInPart',
        'Ingested {{count}} pages into the knowledge base — stopped early on the crawl time limit, re-run to pick up more pages',
      ),
      text('notices:pagesIngested', 'Ingested {{count}} pages into the knowledge base'),
    ],
  },
  signable: {
    titles: [
      text('notices:signedBy', '{{name}} has signed: {{title}}'),
      text('notices:signDeclined', '{{name}} has declined: {{title}}'),
      text('notices:emailNotDelivered', 'The email could not be delivered: {{title}}'),
      text('notices:signedCopyLost', 'The signed copy could not be sent: {{title}}'),
    ],
    former: [text('notices:mailNotDelivered', 'The mail could not be delivered: {{title}}')],
  },
} satisfies Kinds
