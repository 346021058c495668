import { Library } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Dialog } from '~/shared/ui/Dialog'
import { FolderTreeRows } from '~/shared/ui/FolderTreeRows'
import { useFolders } from './useFolders'

type Props = { count: number; onMove: (folderId: string | null) => void; onClose: () => void }

/** Asks for the folder into which documents go. */
export function MoveDialog({ count, onMove, onClose }: Props) {
  const { t } = useTranslation('kb')
  const { folders } = useFolders()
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
        onClick: () => {
          onMove(chosen ?? null)
          onClose()
        },
      }}
    >
      <div className="max-h-80 min-h-40 overflow-y-auto">
        <button
          type="button"
          aria-pressed={chosen === null}
          onClick={() => setChosen(null)}
          className="ring-inset-focus flex h-8 w-full items-center gap-2 rounded-sm px-2 text-start text-sm hover:bg-hover aria-pressed:bg-primary-soft aria-pressed:text-primary-text pointer-coarse:h-11"
        >
          <Library size={16} className="text-subtle-foreground" aria-hidden />
          {t('noFolder', 'No folder')}
        </button>
        <FolderTreeRows
          items={folders.map(({ id, name, parent_folder_id }) => ({ id, name, parent_id: parent_folder_id }))}
          selected={chosen}
          onSelect={setChosen}
        />
      </div>
    </Dialog>
  )
}
