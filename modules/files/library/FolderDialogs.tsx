/*
 * Picks the dialog that answers one question about a folder. Name, place, links and rules each
 * lead straight to a dialog of their own. The collection and tag questions are about the files
 * inside, so they go through FolderFiles, which loads those files before handing them to
 * FileDialogs. No state is held here: the caller sets the question and ends it through onClose.
 */
import { useQuery } from '@tanstack/react-query'
import { Images } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LibraryFolder } from '~/modules/files/services/folders'
import { FolderDialog } from '~/modules/files/services/FolderDialog'
import { MoveDialog } from '~/modules/files/services/MoveDialog'
import { RulesDialog } from '~/modules/files/services/RulesDialog'
import { ShareFileDialog } from '~/modules/files/services/ShareFileDialog'
import { useFolderChanges } from '~/modules/files/services/useFileChanges'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { FileDialogs } from './FileDialogs'
import { folderFilesQuery } from './libraryData'

/** What is asked about all files of a folder. */
type FilesQuestion = 'collection' | 'tags'

/** What is being asked about a folder; without one it is new. */
export type FolderQuestion =
  | { ask: 'name'; folder?: LibraryFolder }
  | { ask: 'place' | 'links' | 'rules' | FilesQuestion; folder: LibraryFolder }

type Props = { question: FolderQuestion; parentId: string | null; onClose: () => void }

export function FolderDialogs({ question, parentId, onClose }: Props) {
  const { t } = useTranslation('files')
  const { change } = useFolderChanges()
  // This case has to come first, as it is the one in which the folder may be missing. After it
  // TypeScript knows that question.folder is there, so the next line can take it apart.
  if (question.ask === 'name') return <FolderDialog folder={question.folder} parentId={parentId} onClose={onClose} />
  const { id, name, parent_id } = question.folder
  if (question.ask === 'rules') return <RulesDialog ids={[id]} type="folder" name={name} onClose={onClose} />
  if (question.ask === 'links')
    return <ShareFileDialog thing={{ id, type: 'folder' }} name={name} folderId={id} onClose={onClose} />
  // With name, rules and links answered above, whatever is not 'place' can only be 'collection' or
  // 'tags', which is what FolderFiles accepts.
  if (question.ask !== 'place') return <FolderFiles ask={question.ask} folder={question.folder} onClose={onClose} />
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

function FolderFiles({ ask, folder, onClose }: { ask: FilesQuestion; folder: LibraryFolder; onClose: () => void }) {
  const { t } = useTranslation('files')
  const query = useQuery(folderFilesQuery(useWorkspaceId(), folder.id))
  // An empty list has length 0 and falls through like a list that is still loading or has failed.
  // Being done and closing are the same here, so both call onClose.
  if (query.data?.length) return <FileDialogs ask={ask} files={query.data} onClose={onClose} onDone={onClose} />
  // QueryView shows the waiting, the failure and the empty folder. Its child draws nothing,
  // because a list with files has already returned above.
  return (
    <Dialog size="sm" title={folder.name} onClose={onClose}>
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('failed', 'Files could not be loaded')}
        empty={<EmptyState size="panel" icon={Images} title={t('empty', 'No files here yet')} />}
      >
        {() => null}
      </QueryView>
    </Dialog>
  )
}
