import { useTranslation } from 'react-i18next'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { MoveDialog } from '~/modules/files/services/MoveDialog'
import { useFileChanges } from '~/modules/files/services/useFileChanges'
import { RenameDialog } from './RenameDialog'
import { TagsDialog } from './TagsDialog'

/** What is being asked about some files. */
export type FileQuestion = { ask: 'name' | 'tags' | 'folder'; files: LibraryFile[] }

type Props = FileQuestion & {
  onClose: () => void
  /** It has been done. */
  onDone: () => void
}

export function FileDialogs({ ask, files, onClose, onDone }: Props) {
  const { t } = useTranslation('files')
  const { move } = useFileChanges()
  const [first] = files
  if (!first) return null
  if (ask === 'name') return <RenameDialog file={first} onClose={onClose} />
  if (ask === 'tags') return <TagsDialog files={files} onClose={onClose} />
  return (
    <MoveDialog
      title={t('moveFiles', {
        defaultValue_one: 'Move file',
        defaultValue_other: 'Move {{count}} files',
        count: files.length,
      })}
      place={files.every((file) => file.folder_id === first.folder_id) ? first.folder_id : undefined}
      onMove={(target) => {
        move(
          files.map(({ id }) => id),
          target,
        )
        onDone()
      }}
      onClose={onClose}
    />
  )
}
