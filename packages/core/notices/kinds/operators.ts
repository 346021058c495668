import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  app_request: { titles: [text('notices:appWanted', '{{name}} asks for {{app}}')] },
} satisfies Kinds
