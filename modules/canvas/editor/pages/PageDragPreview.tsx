/*
 * Draws the small copy of a page that follows the pointer during a drag. The caller works out the
 * scale; the frame around it has a fixed size, centres the page and cuts off what goes beyond.
 */
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { ResolveStorageUrl } from '~/shared/drawing/elements/pictureOf'
import { StaticPageView } from '~/shared/drawing/page/StaticPageView'

type PageProps = { page: DesignPage; pageScale: number; resolveStorageUrl?: ResolveStorageUrl }

function ScaledPage({ page, pageScale, resolveStorageUrl }: PageProps) {
  const { elements, width, height, background } = page
  const drawing = { elements, canvasWidth: width, canvasHeight: height, background, resolveStorageUrl }
  // `inert` keeps whatever is in the drawing from taking focus or clicks.
  return (
    <div inert className="shrink-0" style={{ width: width * pageScale }}>
      <StaticPageView {...drawing} />
    </div>
  )
}

/**
 * In pixels. `PageList` also uses it to work out the scale, so frame and page keep fitting.
 */
export const thumbnailHeight = 84

/** A page of the strip while it is carried to another place. */
export function PageDragPreview({ thumbW, ...page }: PageProps & { thumbW: number }) {
  return (
    <div
      style={{ width: thumbW, height: thumbnailHeight }}
      className="flex cursor-grabbing items-center justify-center overflow-hidden rounded-sm border-2 border-primary bg-card shadow-md"
    >
      <ScaledPage {...page} />
    </div>
  )
}
