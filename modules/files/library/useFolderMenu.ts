import { BookPlus, FolderInput, Library, Pencil, Share2, ShieldCheck, Tag, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LibraryFolder } from '~/modules/files/services/folders'
import { useKbIngest } from '~/modules/files/services/knowledgeData'
import { useFolderChanges } from '~/modules/files/services/useFileChanges'
import { useLibraryRights } from '~/modules/files/services/useLibraryRights'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import type { FolderQuestion } from './FolderDialogs'

/** What can be done with a folder, by whoever may change files. */
export function useFolderMenu(onAsk: (question: FolderQuestion) => void) {
  const { t } = useTranslation('files')
  const { canAccess } = useModuleAccess()
  const { remove } = useFolderChanges()
  const { ingest } = useKbIngest()
  const rightsOf = useLibraryRights()
  return (folder: LibraryFolder): MenuEntry[] | undefined => {
    const { canEdit, canMove, canDelete } = rightsOf({ folder_id: folder.id })
    if (!canEdit) return undefined
    const isShared = !folder.is_personal
    return [
      { label: t('editFolder', 'Edit folder'), icon: Pencil, onSelect: () => onAsk({ ask: 'name', folder }) },
      canMove && { label: t('moveTo', 'Move to…'), icon: FolderInput, onSelect: () => onAsk({ ask: 'place', folder }) },
      'line',
      isShared && { label: t('share', 'Share'), icon: Share2, onSelect: () => onAsk({ ask: 'links', folder }) },
      canMove &&
        isShared && {
          label: t('permissions', 'Permissions'),
          icon: ShieldCheck,
          onSelect: () => onAsk({ ask: 'rules', folder }),
        },
      isShared && {
        label: t('addToCollection', 'Add to collection'),
        icon: Library,
        onSelect: () => onAsk({ ask: 'collection', folder }),
      },
      { label: t('tags', 'Tags'), icon: Tag, onSelect: () => onAsk({ ask: 'tags', folder }) },
      isShared &&
        canAccess('knowledge', 'contribute') && {
          label: t('addToKnowledge', 'Add to Knowledge Base'),
          icon: BookPlus,
          onSelect: () => ingest.mutate({ folderId: folder.id }),
        },
      'line',
      canDelete && {
        label: t('common:delete', 'Delete'),
        icon: Trash2,
        danger: true,
        onSelect: () => remove.mutate([folder.id]),
      },
    ]
  }
}
