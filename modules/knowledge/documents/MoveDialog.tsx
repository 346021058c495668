/*
 * Lets the person pick a target folder and hands it to onMove, without moving anything itself. The
 * choice lives in this dialog until it is confirmed.
 */
import { Library } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { FolderChoice } from '~/shared/ui/FolderChoice'
import { useFolders } from './useFolders'

type Props = { count: number; onMove: (folderId: string | null) => void; onClose: () => void }

/** Asks for the folder into which documents go. */
export function MoveDialog({ count, onMove, onClose }: Props) {
  const { t } = useTranslation('kb')
  const { folders } = useFolders()
  // Three states: undefined while nothing is chosen, null for no folder, and a string for a
  // folder's id. Starting with null would enable the button and let a careless click take
  // documents out of their folder.
  const [chosen, setChosen] = useState<string | null>()
  return (
    <Dialog
      size="sm"
      title={t('moveTitle', {
        defaultValue_one: 'Move {{count}} document',
        defaultValue_other: 'Move {{count}} documents',
        count,
      })}
      onClose={onClose}
      action={{
        label: t('move', 'Move'),
        disabled: chosen === undefined,
        // The button is disabled while chosen is undefined, so the fallback to null serves the
        // type. The dialog closes at once and does not wait for the move to finish.
        onClick: () => {
          onMove(chosen ?? null)
          onClose()
        },
      }}
    >
      <FolderChoice
        folders={folders.map(({ id, name, parent_folder_id }) => ({ id, name, parent_id: parent_folder_id }))}
        top={{ name: t('noFolder', 'No folder'), icon: Library }}
        chosen={chosen}
        onChoose={setChosen}
      />
    </Dialog>
  )
}
