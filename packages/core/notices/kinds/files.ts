import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  drive_import: {
    titles: [text('notices:driveImported', 'Brought over from {{service}}')],
    details: [
      text('notices:driveImportedSome', '{{imported}} of {{all}} files. Not imported: {{names}}'),
      text('notices:driveImportedFiles', '{{imported}} of {{all}} files'),
      text('notices:driveFolders', 'Looking through the folders'),
      text('notices:driveEnded', '{{service}} has to be connected again'),
    ],
  },
} satisfies Kinds
