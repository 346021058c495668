import { AssetThumbnail } from '~/shared/brand/assets/AssetThumbnail'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { TextAssetPreview } from '~/shared/brand/assets/TextAssetPreview'
import { classes } from '~/shared/ui/classes'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'

type Props = { asset: BrandAssetRow; picture: string; menu: MenuEntry[]; onOpen: () => void }

/** One of a person's own things: a click opens it. */
export function PersonalTile({ asset, picture, menu, onOpen }: Props) {
  const isText = asset.asset_class === 'text'
  return (
    <li className="min-w-0">
      <button
        type="button"
        aria-label={asset.name}
        onClick={onOpen}
        className={classes(
          'flex aspect-4/3 w-full overflow-hidden rounded-md',
          isText
            ? 'border bg-card p-3 text-start text-xs text-muted-foreground hover:bg-hover'
            : 'items-center justify-center bg-muted',
        )}
      >
        {isText ? (
          <span className="min-w-0 flex-1">
            <TextAssetPreview data={asset.data} />
          </span>
        ) : (
          <AssetThumbnail asset={asset} picture={picture} />
        )}
      </button>
      <span className="mt-1.5 flex items-center gap-1">
        <span className="min-w-0 flex-1 truncate text-sm font-medium">{asset.name}</span>
        <MoreMenu size="xs" name={asset.name} entries={menu} />
      </span>
    </li>
  )
}
