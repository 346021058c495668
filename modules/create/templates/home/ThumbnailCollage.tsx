import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'

const columns = ['grid-cols-1', 'grid-cols-1', 'grid-cols-2', 'grid-cols-3']
const most = 8

/** Up to three pictures side by side; more stand in two rows, whose last places may be empty. */
export function ThumbnailCollage({ pictures }: { pictures: string[] }) {
  const isLarge = pictures.length > 3
  const count = isLarge ? most : Math.max(1, pictures.length)
  const cells = Array.from({ length: count }, (_, index) => pictures[index])
  return (
    <span
      aria-hidden
      className={classes(
        'grid h-31 gap-0.5 overflow-hidden rounded-lg bg-card ring-1 ring-foreground/8 md:h-42',
        isLarge ? 'grid-cols-4 grid-rows-2' : columns[count],
      )}
    >
      {cells.map((picture, index) => (
        <span key={index} className="min-h-0 overflow-hidden bg-muted">
          {picture && (
            <img
              src={toRenderImageUrl(resolveMediaSrc(picture), isLarge ? 240 : 480)}
              alt=""
              loading="lazy"
              decoding="async"
              draggable={false}
              className="size-full object-cover object-top"
            />
          )}
        </span>
      ))}
    </span>
  )
}
