import { useTranslation } from 'react-i18next'
import type { LibraryFolder } from '~/modules/files/services/folders'
import { MoveDialog } from '~/modules/files/services/MoveDialog'
import { RulesDialog } from '~/modules/files/services/RulesDialog'
import { ShareFileDialog } from '~/modules/files/services/ShareFileDialog'
import { useFolderChanges } from '~/modules/files/services/useFileChanges'
import { FolderDialog } from './FolderDialog'

/** What is being asked about a folder; without one it is new. */
export type FolderQuestion =
  | { ask: 'name'; folder?: LibraryFolder }
  | { ask: 'place' | 'links' | 'rules'; folder: LibraryFolder }

type Props = { question: FolderQuestion; parentId: string | null; onClose: () => void }

export function FolderDialogs({ question, parentId, onClose }: Props) {
  const { t } = useTranslation('files')
  const { change } = useFolderChanges()
  if (question.ask === 'name') return <FolderDialog folder={question.folder} parentId={parentId} onClose={onClose} />
  const { id, name, parent_id } = question.folder
  if (question.ask === 'rules') return <RulesDialog ids={[id]} type="folder" name={name} onClose={onClose} />
  if (question.ask === 'links')
    return <ShareFileDialog thing={{ id, type: 'folder' }} name={name} folderId={id} onClose={onClose} />
  return (
    <MoveDialog
      title={t('moveFolder', 'Move folder')}
      movingFolder={id}
      place={parent_id}
      onMove={(target) =>
        change.mutate({ changes: [{ id, parent_id: target }], title: t('folderMoved', 'Folder moved') })
      }
      onClose={onClose}
    />
  )
}
