import { SwatchBook } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { HubFolder } from '~/modules/brand/hub/hubData'
import { Dialog } from '~/shared/ui/Dialog'
import { FolderChoice } from '~/shared/ui/FolderChoice'

type Props = {
  folders: HubFolder[]
  /** The folder that moves: it is no place for itself. */
  movingId?: string
  /** Where all of it lies already; null at the top. */
  placeId?: string | null
  onMove: (folderId: string | null) => void
  onClose: () => void
}

/** Asks for a folder to move something into. */
export function MoveDialog({ folders, movingId, placeId, onMove, onClose }: Props) {
  const { t } = useTranslation('brand')
  const [chosen, setChosen] = useState<string | null>()
  return (
    <Dialog
      size="sm"
      title={t('move', 'Move')}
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
      <FolderChoice
        folders={folders}
        top={{ name: t('folder.none', 'No folder'), icon: SwatchBook }}
        chosen={chosen}
        onChoose={setChosen}
        movingId={movingId}
        placeId={placeId}
      />
    </Dialog>
  )
}
