import { LayoutTemplate } from 'lucide-react'
import type { ReactNode } from 'react'
import { brandColorsOf } from '~/packages/core/brand/brandKitEdits'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'
import { AssetTypeIcon } from './AssetTypeIcon'
import type { FileUse, TemplateUse } from './insights'

const square = 'relative flex size-8 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted'

/** A picture over what stands in for it, also where it can't be read. */
const Pictured = ({ url, isWhole, children }: { url: string | null; isWhole?: boolean; children: ReactNode }) => (
  <span className={`${square} text-subtle-foreground`}>
    {children}
    {url && (
      <img
        src={resolveMediaSrc(url)}
        alt=""
        loading="lazy"
        onError={(event) => event.currentTarget.remove()}
        className={classes('absolute inset-0 size-full bg-muted', isWhole ? 'object-contain p-0.5' : 'object-cover')}
      />
    )}
  </span>
)

export const TemplateMark = ({ thumbnail_url }: Pick<TemplateUse, 'thumbnail_url'>) => (
  <Pictured url={thumbnail_url}>
    <LayoutTemplate size={16} aria-hidden />
  </Pictured>
)

/** A file of the brand by its picture or its colours, a typeface by two letters. */
export function FileMark({
  thumbnail_url,
  asset_class,
  data,
}: Pick<FileUse, 'thumbnail_url' | 'asset_class' | 'data'>) {
  const colors = brandColorsOf(data ?? undefined).slice(0, 4)
  if (colors.length > 0) {
    return (
      <span className={`${square} grid! grid-cols-2`}>
        {colors.map(({ hex }, index) => (
          <span key={`${hex} ${index}`} style={{ background: hex }} className="size-full" />
        ))}
      </span>
    )
  }
  if (asset_class === 'font') {
    return (
      <span aria-hidden className={`${square} text-sm font-semibold`}>
        Aa
      </span>
    )
  }
  const isPicture =
    /^(logo|image|element)/.test(asset_class ?? '') || /\.(png|jpe?g|webp|svg|gif|avif)$/i.test(thumbnail_url ?? '')
  return (
    <Pictured url={isPicture ? thumbnail_url : null} isWhole={asset_class === 'logo'}>
      <AssetTypeIcon type={asset_class === 'logo' || asset_class === 'element' ? 'image' : asset_class} />
    </Pictured>
  )
}
