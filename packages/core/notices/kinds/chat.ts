import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  chat_: {
    titles: [
      text('notices:messageIn', '{{name}} in #{{channel}}'),
      text('notices:messageLater', 'You wanted to come back to this message'),
      text('notices:messageNotSent', 'Your message could not be sent'),
    ],
  },
  broadcast_mention: { titles: [text('notices:messageIn', '{{name}} in #{{channel}}')] },
  thread_reply: { titles: [text('notices:messageIn', '{{name}} in #{{channel}}')] },
  missed_huddle: { titles: [text('notices:missedHuddle', 'Missed huddle with {{name}}')] },
  // The name of whoever writes.
  dm_message: { titles: [] },
} satisfies Kinds
