import { Image } from 'lucide-react'
import { classes } from '~/shared/ui/classes'
import { PreviewPicture } from './PreviewPicture'

type Props = { label: string; title?: string; subtitle?: string; thumbnail?: string; onZoom?: () => void }

/** A picture as wide as its column, with its name below. */
export function LabelledImagePreview({ label, title, subtitle, thumbnail, onZoom }: Props) {
  const canZoom = thumbnail !== undefined && onZoom !== undefined
  return (
    <figure className="overflow-hidden rounded-lg border bg-card">
      <figcaption className="px-3 py-2 text-xs font-medium text-muted-foreground">{label}</figcaption>
      <button
        type="button"
        aria-label={title || label}
        disabled={!canZoom}
        onClick={onZoom}
        className={classes('ring-inset-focus block w-full bg-stage', canZoom && 'cursor-zoom-in')}
      >
        {thumbnail ? (
          <PreviewPicture
            address={thumbnail}
            name={title || label}
            className="mx-auto max-h-[36dvh] md:max-h-[56dvh] w-full object-contain"
          />
        ) : (
          <span className="flex h-40 items-center justify-center text-muted-foreground">
            <Image size={20} aria-hidden />
          </span>
        )}
      </button>
      {title && (
        <div className="px-3 py-2">
          <div className="truncate text-base font-semibold">{title}</div>
          {subtitle && <div className="truncate text-sm text-muted-foreground">{subtitle}</div>}
        </div>
      )}
    </figure>
  )
}
