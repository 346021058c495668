import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AssetThumbnail } from '~/shared/brand/assets/AssetThumbnail'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { IconButton } from '~/shared/ui/IconButton'
import { usePersonalPictures } from './usePersonalPictures'

type Props = {
  asset: Pick<BrandAssetRow, 'id' | 'name' | 'file_url' | 'mime_type' | 'asset_class' | 'data'>
  /** The kit is changing, and what is in it with it. */
  isBusy: boolean
  onRemove: () => void
}

/** One thing in a person's kit. */
export function PersonalKitAssetTile({ asset, isBusy, onRemove }: Props) {
  const { t } = useTranslation('brand')
  const pictureOf = usePersonalPictures([asset])
  return (
    <li className="group/kit relative w-28">
      <span className="flex aspect-square items-center justify-center overflow-hidden rounded-md bg-muted">
        <AssetThumbnail asset={asset} picture={pictureOf(asset)} />
      </span>
      <span className="mt-1 block truncate text-xs">{asset.name}</span>
      <span className="absolute end-1 top-1 opacity-0 group-focus-within/kit:opacity-100 group-hover/kit:opacity-100 pointer-coarse:opacity-100">
        <IconButton
          icon={X}
          size="xs"
          label={t('personal.takeOut', 'Remove {{name}} from the kit', { name: asset.name })}
          disabled={isBusy}
          onClick={onRemove}
        />
      </span>
    </li>
  )
}
