import { AudioLines, Check, FileIcon, Film, Sparkles } from 'lucide-react'
import type { MouseEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { brandFile } from '~/modules/brand/services/brandFile'
import { LogoGround } from '~/modules/brand/hub/kit/LogoGround'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { classes } from '~/shared/ui/classes'

type Props = {
  asset: BrandAssetRow
  picture: string
  /** It is shown at the side. */
  isOpen: boolean
  isChosen: boolean
  /** Once some are chosen, a click chooses, too. */
  isChoosing: boolean
  onToggle: () => void
  onClick: (event: MouseEvent) => void
}

const icons: Record<string, typeof Film> = { video: Film, audio: AudioLines, motion_graphic: Sparkles }
const signs = ['logo', 'element']

/** A file of the brand: a click opens it at the side. */
export function AssetTile({ asset, picture, isOpen, isChosen, isChoosing, onToggle, onClick }: Props) {
  const { t } = useTranslation('brand')
  const { name, asset_class: assetClass } = asset
  const Icon = icons[assetClass ?? ''] ?? FileIcon
  const isSign = signs.includes(assetClass ?? '')
  const image = picture && (
    <img
      src={picture}
      alt=""
      loading="lazy"
      draggable={false}
      className={isSign ? 'max-h-[60%] max-w-[70%] object-contain' : 'size-full object-cover'}
    />
  )
  return (
    <div className={classes('group/tile relative -m-1.5 rounded-md p-1.5', isChosen && 'bg-primary-soft')}>
      <button
        type="button"
        data-file={asset.id}
        aria-pressed={isOpen}
        onClick={onClick}
        className="block w-full rounded-md text-start"
      >
        <span
          className={classes(
            'flex aspect-4/3 items-center justify-center overflow-hidden rounded-md bg-muted',
            isOpen && 'outline-2 outline-offset-2 outline-primary',
          )}
        >
          {isSign && image ? <LogoGround address={picture}>{image}</LogoGround> : image}
          {!image && <Icon size={28} className="text-subtle-foreground" aria-hidden />}
        </span>
        <span className="mt-1.5 block truncate text-sm font-medium">{name}</span>
        <span className="block truncate text-xs text-muted-foreground uppercase">{brandFile(asset).extension}</span>
      </button>
      <label
        className={classes(
          'touch-target absolute start-3.5 top-3.5 flex size-4 items-center justify-center rounded-xs border shadow-xs has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-ring',
          isChosen ? 'border-primary bg-primary text-primary-foreground' : 'border-input bg-card text-transparent',
          !isChosen && !isChoosing && 'opacity-0 group-focus-within/tile:opacity-100 group-hover/tile:opacity-100',
        )}
      >
        <input
          type="checkbox"
          checked={isChosen}
          aria-label={t('files.choose', 'Choose {{name}}', { name })}
          onChange={onToggle}
          className="absolute inset-0 opacity-0"
        />
        <Check size={12} strokeWidth={2.5} aria-hidden />
      </label>
    </div>
  )
}
