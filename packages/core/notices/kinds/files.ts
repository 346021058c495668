import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  drive_import: {
    titles: [text('notices:driveImported', 'Brought over from {{service}}')],
    details: [text('notices:driveImportedFiles', '{{imported}} of {{all}} files')],
  },
} satisfies Kinds
