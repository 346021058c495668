import { useMutation } from '@tanstack/react-query'
import { Download, RefreshCw, Share2, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { countBrandDownload, downloadBrandFiles, fetchBrandFile } from '~/modules/brand/services/downloads'
import { fileClasses } from '~/modules/brand/services/fileClasses'
import { replaceBrandHubAssetFile } from '~/modules/brand/hub/storeBrandFile'
import { useUseWarning } from '~/shared/brand/uses/useUseText'
import { useHubChanges } from '~/modules/brand/hub/useHubChanges'
import { chooseFile } from '~/shared/files/chooseFile'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { AddToKit } from './AddToKit'
import type { AssetRow } from './AssetDetails'

type Props = {
  asset: AssetRow
  canEdit: boolean
  /** It lies in a folder for some people. */
  isPrivate: boolean
  onGone: () => void
}

/** What can be done with a file. Phones hand it on first: to a printer, too. */
export function AssetActions({ asset, canEdit, isPrivate, onGone }: Props) {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const { remove, refresh } = useHubChanges()
  const replace = useMutation({
    meta: { failureTitle: t('details.notReplaced', 'The file could not be replaced') },
    mutationFn: (file: File) => replaceBrandHubAssetFile(asset.id, file, { workspaceId, isPrivate }),
    onSuccess: refresh,
  })
  const share = useMutation({
    meta: { failureTitle: t('details.notShared', 'The file could not be shared') },
    mutationFn: async () => {
      const file = await fetchBrandFile(asset)
      await navigator.share({ files: [file], title: asset.name })
      countBrandDownload(asset, workspaceId)
    },
  })
  const warnOfUses = useUseWarning()
  const askToDelete = async () => {
    const uses = await warnOfUses({ assetId: asset.id, assetUrl: asset.file_url ?? undefined })
    const question = {
      title: t('details.deleteTitle', 'Delete “{{name}}”?', { name: asset.name }),
      text: `${uses} ${t('deleteText', 'Designs that show it keep it. This cannot be undone.')}`.trim(),
      action: t('common:delete', 'Delete'),
      danger: true,
    }
    if (!(await askToConfirm(question))) return
    remove.mutate({ assetIds: [asset.id], folderIds: [] })
    onGone()
  }
  const canShare = 'share' in navigator && matchMedia('(pointer: coarse)').matches
  const accept = fileClasses[asset.asset_class ?? '']?.accept
  return (
    <div className="flex flex-wrap gap-2">
      {canShare && (
        <Button variant="primary" icon={Share2} loading={share.isPending} onClick={() => share.mutate()}>
          {t('details.share', 'Share')}
        </Button>
      )}
      <Button icon={Download} loading={false} onClick={() => downloadBrandFiles([asset], workspaceId)}>
        {t('download', 'Download')}
      </Button>
      {canEdit && asset.asset_class === 'logo' && <AddToKit assetId={asset.id} />}
      {canEdit && (
        <MoreMenu
          loading={replace.isPending}
          entries={[
            accept !== undefined && {
              label: t('details.replace', 'Replace file'),
              icon: RefreshCw,
              onSelect: () => chooseFile(accept, (file) => replace.mutate(file)),
            },
            'line',
            { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void askToDelete() },
          ]}
        />
      )}
    </div>
  )
}
