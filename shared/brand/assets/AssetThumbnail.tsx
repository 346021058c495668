import { AudioLines, FileIcon, Film, Sparkles, Type, type LucideIcon } from 'lucide-react'
import type { BrandAssetRow } from './BrandAssetsClient'

const icons: Record<string, LucideIcon> = { video: Film, audio: AudioLines, motion_graphic: Sparkles, text: Type }

type Props = { asset: Pick<BrandAssetRow, 'asset_class'>; picture: string }

/** The whole picture, or what the thing is. */
export function AssetThumbnail({ asset, picture }: Props) {
  const Icon = icons[asset.asset_class ?? ''] ?? FileIcon
  return picture ? (
    <img src={picture} alt="" loading="lazy" width={160} height={160} className="size-full object-contain p-2" />
  ) : (
    <Icon size={28} className="text-subtle-foreground" aria-hidden />
  )
}
