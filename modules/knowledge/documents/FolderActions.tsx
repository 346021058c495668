/*
 * Offers the menu and the share button for one folder. Creating, renaming and sharing are passed
 * up as a question through onAsk, and the parent shows the matching dialog. Deleting is started
 * right here through useFolderChanges.
 */
import { FolderPlus, Pencil, Trash2, UserPlus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import type { DocumentFolder } from './folders'
import type { KnowledgeQuestion } from './KnowledgeDialogs'
import { useFolderChanges } from './useFolderChanges'

/**
 * The two rights are independent: either control can appear without the other, and with neither
 * nothing is rendered.
 */
type Props = {
  folder: DocumentFolder
  /** How many documents lie in it and below. */
  count: number
  canEdit: boolean
  canShare: boolean
  onAsk: (question: KnowledgeQuestion) => void
  onGone: () => void
}

/** What can be done with the open folder. */
export function FolderActions({ folder, count, canEdit, canShare, onAsk, onGone }: Props) {
  const { t } = useTranslation('kb')
  const { remove } = useFolderChanges()
  return (
    <>
      {canEdit && (
        <MoreMenu
          label={t('folderMenu', 'This folder')}
          entries={[
            {
              label: t('newFolder', 'New Folder'),
              icon: FolderPlus,
              // The open folder becomes the parent, so the new one is made inside it.
              onSelect: () => onAsk({ ask: 'new folder', parentId: folder.id }),
            },
            { label: t('rename', 'Rename'), icon: Pencil, onSelect: () => onAsk({ ask: 'folder name', folder }) },
            'line',
            {
              label: t('common:delete', 'Delete'),
              icon: Trash2,
              danger: true,
              // The promise resolves to whether the folder is gone. Leaving the folder waits for
              // that, so a deletion that did not happen keeps the person where they are.
              onSelect: () => void remove(folder, count).then((isGone) => isGone && onGone()),
            },
          ]}
        />
      )}
      {canShare && (
        <Button icon={UserPlus} onClick={() => onAsk({ ask: 'folder access', folder })}>
          {t('share', 'Share')}
        </Button>
      )}
    </>
  )
}
