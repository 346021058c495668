/*
 * Turns the folders into links for the navigation and handles what is dropped on them. Documents
 * dragged within the app are moved to the folder, while files from outside are uploaded into it.
 * The open folder is read from the address, so the mark follows navigation.
 */
import { Folder, Lock } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { FolderLinks } from '~/shared/nav/FolderLinks'
import { folderAddress } from './address'
import { draggedDocuments, holdsDocuments } from './dragged'
import { useDocumentChanges } from './useDocumentChanges'
import { useFolders } from './useFolders'

/** The folders of documents below the entry "Knowledge". Documents and files can be dropped on them. */
export function FolderTree() {
  const { t } = useTranslation('kb')
  const { folders, totals, limited } = useFolders()
  const changes = useDocumentChanges()
  // The same right that lets a person make folders decides whether the tree accepts drops.
  const canEdit = useModuleAccess().canAccess('knowledge', 'contribute')
  // While something is dragged over a page, browsers reveal the types of the data but not its
  // contents. That is why takes looks for the type 'Files' and does not count the files
  // themselves.
  return (
    <FolderLinks
      label={t('folders', 'Folders')}
      open={useSearchParams()[0].get('folder') ?? undefined}
      folders={folders.map(({ id, name, parent_folder_id }) => ({
        id,
        label: name,
        parentId: parent_folder_id,
        href: folderAddress(id),
        mark: <Folder size={16} className="shrink-0 text-subtle-foreground" aria-hidden />,
        end: limited.has(id) && (
          <Lock size={14} className="shrink-0 text-subtle-foreground" aria-label={t('limited', 'For certain people')} />
        ),
        count: totals.get(id) ?? 0,
      }))}
      takes={(transfer) => canEdit && (holdsDocuments(transfer) || transfer.types.includes('Files'))}
      onDrop={(folderId, transfer) => {
        // Documents are checked first, so a drag that carries both is a move and not an upload.
        // The file list is spread into a plain array for upload.
        if (holdsDocuments(transfer)) void changes.move(draggedDocuments(transfer), folderId)
        else void changes.upload([...transfer.files], folderId)
      }}
    />
  )
}
