import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  brand_: {
    titles: [
      text('notices:brandChanged', '“{{title}}” was changed in your designs'),
      text('notices:brandUndone', 'The change of “{{title}}” was taken back'),
    ],
    details: [
      text('notices:brandOutcomeWaiting', '{{changed}} updated. Still to be published: {{pages}}'),
      text('notices:brandOutcomeLeft', '{{changed}} updated, {{left}} left as they were'),
      text('notices:brandOutcome', '{{changed}} updated'),
    ],
  },
} satisfies Kinds
