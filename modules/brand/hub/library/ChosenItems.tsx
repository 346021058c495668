import { Download, FolderInput, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useHubChanges } from '~/modules/brand/hub/useHubChanges'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { SelectionBar, type SelectionAction } from '~/shared/ui/SelectionBar'
import { showToast } from '~/shared/ui/showToast'
import type { useMultiSelection } from '~/shared/ui/useMultiSelection'
import { useUseWarning } from '~/shared/brand/uses/useUseText'
import { downloadBrandFiles, mostDownloads } from '~/modules/brand/services/downloads'
import { MoveDialog } from './MoveDialog'
import type { useFolder } from './useFolder'

type Props = {
  selection: ReturnType<typeof useMultiSelection>
  library: ReturnType<typeof useFolder>
  /** Those that are shown. */
  assets: BrandAssetRow[]
  canEdit: boolean
}

/** What can be done with chosen files and folders. */
export function ChosenItems({ selection, library, assets, canEdit }: Props) {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const { move, remove } = useHubChanges()
  const warnOfUses = useUseWarning()
  const [isMoving, setMoving] = useState(false)
  const [isDownloading, setDownloading] = useState(false)
  const chosen = assets.filter(({ id }) => selection.isSelected(id))
  const folderIds = library.subfolders.filter(({ id }) => selection.isSelected(id)).map(({ id }) => id)
  const items = { assetIds: chosen.map(({ id }) => id), folderIds }

  const download = async () => {
    if (chosen.filter(({ file_url }) => file_url).length > mostDownloads) {
      const title = t(
        'i18n.downloadLimitedTo50ItemsPlease',
        'Download limited to 50 items. Please reduce your selection.',
      )
      return showToast({ kind: 'info', title })
    }
    setDownloading(true)
    await downloadBrandFiles(chosen, workspaceId)
    setDownloading(false)
  }
  const askToDelete = async () => {
    const uses = await warnOfUses(items)
    const question = {
      title: t('deleteChosen', {
        defaultValue_one: 'Delete {{count}} item?',
        defaultValue_other: 'Delete {{count}} items?',
        count: chosen.length + folderIds.length,
      }),
      text: `${uses} ${t('deleteChosenText', 'Designs that show them keep them. This cannot be undone.')}`.trim(),
      action: t('common:delete', 'Delete'),
      danger: true,
    }
    if (!(await askToConfirm(question))) return
    remove.mutate(items)
    selection.deselectAll()
  }
  const actions: SelectionAction[] = [
    ...(chosen.length > 0
      ? [{ label: t('download', 'Download'), icon: Download, loading: isDownloading, onSelect: () => void download() }]
      : []),
    ...(canEdit
      ? [
          { label: t('move', 'Move'), icon: FolderInput, onSelect: () => setMoving(true) },
          { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void askToDelete() },
        ]
      : []),
  ]
  return (
    <>
      <SelectionBar count={selection.count} actions={actions} onClear={selection.deselectAll} />
      {isMoving && (
        <MoveDialog
          folders={library.folders.filter(({ id }) => !folderIds.includes(id))}
          placeId={library.folderId}
          onMove={(target) => {
            move.mutate({ ...items, target })
            selection.deselectAll()
          }}
          onClose={() => setMoving(false)}
        />
      )}
    </>
  )
}
