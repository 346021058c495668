import { Image, LoaderCircle } from 'lucide-react'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'
import type { PhotoTemplate } from './photoTemplates'

type Props = {
  template: PhotoTemplate
  /** Of the photo, where the template has none. */
  size?: { width: number; height: number }
  /** The one that is being applied. */
  applying?: string
  onApply: () => void
}

const ratioOf = ({ width, height }: { width: number | null; height: number | null }) =>
  width && height && width > 0 && height > 0 ? `${width} / ${height}` : undefined

export function TemplateTile({ template, size, applying, onApply }: Props) {
  const { id, name, title_en, primary_thumbnail_ref, thumbnail_url } = template
  const picture = primary_thumbnail_ref ?? thumbnail_url
  const title = title_en ?? name
  const isApplying = applying === id
  return (
    <button
      type="button"
      title={title}
      disabled={applying !== undefined}
      onClick={onApply}
      className={classes(
        'group block w-full rounded-md text-start',
        applying !== undefined && !isApplying && 'opacity-50',
      )}
    >
      <span
        style={{ aspectRatio: ratioOf(template) ?? (size && ratioOf(size)) ?? '1 / 1' }}
        className="relative flex w-full items-center justify-center overflow-hidden rounded-md border bg-muted group-hover:ring-2 group-hover:ring-primary"
      >
        {picture ? (
          <img src={resolveMediaSrc(picture)} alt="" loading="lazy" className="size-full object-cover" />
        ) : (
          <Image size={20} className="text-subtle-foreground" aria-hidden />
        )}
        {isApplying && (
          <span className="on-ink absolute inset-0 flex items-center justify-center opacity-80">
            <LoaderCircle size={20} className="animate-spin" aria-hidden />
          </span>
        )}
      </span>
      <span className="block truncate pt-1 text-xs">{title}</span>
    </button>
  )
}
