import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  member_request: {
    titles: [text('notices:joinWanted', '{{address}} asks to join {{workspace}}')],
    details: [
      text('notices:joinByLink', 'By the link "{{link}}"'),
      text('notices:joinByDomain', 'Addresses at {{domain}} may ask'),
    ],
  },
} satisfies Kinds
