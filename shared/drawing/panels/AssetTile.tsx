/*
 * Turns a row of a library into the props of a MediaTile. It settles what the tile shows, a
 * YouTube still or the given picture, and on which ground a logo or element stands. A click adds
 * without a place, while a drag hands onAdd to carry, which can supply one.
 */
import { useQuery } from '@tanstack/react-query'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { isPaleSignQuery } from '~/shared/brand/readLogo'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { carry } from './carrying'
import { MediaTile } from './MediaTile'
import { youtubeIdOf, youtubeStill } from './youtube'

type Props = {
  asset: BrandAssetRow
  isVideo: boolean
  picture: string
  /** Where a film itself lies. */
  filmAddress?: string
  description: string
  isWaiting: boolean
  entries: MenuEntry[]
  /** Where it was dropped, or wherever there is room. */
  onAdd: (place?: unknown) => void
  onReplace?: () => void
}

/** A file of a library as a tile. */
export function AssetTile(props: Props) {
  const { asset, isVideo, picture, filmAddress, description, isWaiting, entries, onAdd, onReplace } = props
  const isSign = !isVideo && asset.asset_class !== 'image'
  // Only signs with a picture are tested. Until the answer is there the ground is light, and it
  // turns dark once the sign proves pale.
  const { data: isPale } = useQuery({ ...isPaleSignQuery(picture), enabled: isSign && picture !== '' })
  const youtubeId = isVideo ? youtubeIdOf(asset) : undefined
  return (
    <div className="p-1">
      <MediaTile
        name={asset.name}
        description={description}
        picture={youtubeId ? youtubeStill(youtubeId) : picture}
        ratio={isVideo ? 16 / 9 : 1}
        ground={isSign ? (isPale ? 'dark' : 'light') : undefined}
        film={isVideo ? (youtubeId ? 'youtube' : 'file') : undefined}
        filmAddress={isVideo && !youtubeId ? filmAddress : undefined}
        isWaiting={isWaiting}
        entries={entries}
        onAdd={() => onAdd()}
        onReplace={onReplace}
        onDrag={(event) => carry(event, onAdd)}
      />
    </div>
  )
}
