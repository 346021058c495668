/*
 * Turns a question about files into the dialog that answers it. FileBrowser holds the question and
 * mounts this while there is one; onClose ends the question, and onDone reports that the files
 * were dealt with, which clears the choice there. Moving is carried out here through
 * useFileChanges, whereas the other dialogs get the files or their ids and do their own work.
 */
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CollectDialog } from '~/modules/files/services/CollectDialog'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { MoveDialog } from '~/modules/files/services/MoveDialog'
import { RulesDialog } from '~/modules/files/services/RulesDialog'
import { ShareFileDialog } from '~/modules/files/services/ShareFileDialog'
import { useFileChanges } from '~/modules/files/services/useFileChanges'
import { RenameDialog } from './RenameDialog'
import { SmartTagSuggestions } from './SmartTagSuggestions'
import { SuggestNames } from './SuggestNames'
import { TagsDialog } from './TagsDialog'

const OrganizeDialog = nextPart(() =>
  import('~/modules/files/review/OrganizeDialog').then((file) => file.OrganizeDialog),
)

/** What is being asked about some files. */
export type FileQuestion = {
  /**
   * Renaming and links take the first file alone; the other questions are about the whole array.
   */
  ask: 'name' | 'names' | 'tags' | 'tag ideas' | 'organize' | 'folder' | 'links' | 'rules' | 'collection'
  files: LibraryFile[]
}

type Props = FileQuestion & {
  onClose: () => void
  /** It has been done. */
  onDone: () => void
}

export function FileDialogs({ ask, files, onClose, onDone }: Props) {
  const { t } = useTranslation('files')
  // The hooks stand above the return for an empty array, because React needs the same hooks in
  // every render.
  const { move } = useFileChanges()
  const [first] = files
  if (!first) return null
  const { id, name, folder_id: folderId } = first
  switch (ask) {
    case 'name':
      return <RenameDialog file={first} onClose={onClose} />
    case 'names':
      return <SuggestNames files={files} onClose={onClose} onDone={onDone} />
    case 'tags':
      return <TagsDialog files={files} onClose={onClose} />
    case 'tag ideas':
      return <SmartTagSuggestions files={files} onClose={onClose} />
    case 'organize':
      return <OrganizeDialog files={files} onClose={onClose} />
    case 'links':
      return <ShareFileDialog thing={{ id, type: 'asset' }} name={name} folderId={folderId} onClose={onClose} />
    case 'rules':
      return (
        <RulesDialog
          ids={files.map((file) => file.id)}
          type="asset"
          name={
            files.length === 1
              ? name
              : t('fileCount', {
                  defaultValue_one: '{{count}} file',
                  defaultValue_other: '{{count}} files',
                  count: files.length,
                })
          }
          onClose={onClose}
        />
      )
    case 'collection':
      return <CollectDialog files={files} onClose={onClose} onDone={onDone} />
    case 'folder':
      // The present folder is passed on only if the files share it. Files from folders a and b
      // give undefined, which differs from the null of files that are in no folder.
      return (
        <MoveDialog
          title={t('moveFiles', {
            defaultValue_one: 'Move file',
            defaultValue_other: 'Move {{count}} files',
            count: files.length,
          })}
          place={files.every((file) => file.folder_id === folderId) ? folderId : undefined}
          onMove={(target) => {
            // Nothing waits for the outcome of the move: onDone follows as soon as the call
            // returns.
            move(
              files.map((file) => file.id),
              target,
            )
            onDone()
          }}
          onClose={onClose}
        />
      )
  }
}
