import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  connection_expired: {
    titles: [text('notices:connectionEnded', '{{service}} has to be connected again')],
    details: [
      text(
        'notices:connectionEndedText',
        'Until then nothing comes in from there. Connect it again and everything goes on.',
      ),
    ],
  },
  mention: {
    titles: [
      text('notices:mentionInComment', '{{name}} mentioned you in a comment on “{{title}}”'),
      text('notices:mentionInNamed', '{{name}} mentioned you in “{{title}}”'),
      text('notices:mentionInSome', '{{name}} mentioned you in a {{kind}}'),
      text('notices:mentionIn', '{{name}} mentioned you in {{title}}'),
      text('notices:mentionOn', '{{name}} mentioned you on {{title}}'),
      text('notices:mention', '{{name}} mentioned you'),
    ],
  },
} satisfies Kinds
