import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  envelope: {
    titles: [
      text('notices:signPlease', 'Please sign: {{title}}'),
      text('notices:signedByAll', 'All have signed: {{title}}'),
      text('notices:signedBy', '{{name}} has signed: {{title}}'),
      text('notices:signDeclined', '{{name}} has declined: {{title}}'),
      text('notices:signLate', 'Not signed in time: {{title}}'),
      text('notices:signNotSent', 'An envelope could not be sent: {{title}}'),
      text('notices:signNoCopy', '{{number}} people got no copy: {{title}}'),
      text('notices:signedCopyLost', 'The signed copy could not be sent: {{title}}'),
    ],
    tellsRefusal: true,
  },
  vault_: {
    titles: [
      text('notices:designShared', '{{name}} shared “{{title}}” with you'),
      text('notices:vaultWaits', '{{name}} is waiting to be let into {{collections}}'),
    ],
  },
  grant_left_open: { titles: [text('notices:grantLeftOpen', '{{name}} has left, and their grant still vests')] },
} satisfies Kinds
