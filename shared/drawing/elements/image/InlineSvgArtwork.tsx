import type { CanvasElement } from '~/shared/drawing/page/element'
import { storedDrawing, withOwnIds } from '~/shared/drawing/paint/storedSvg'

/** A logo kept as a drawing, in its own colours. */
export function InlineSvgArtwork({ element }: { element: CanvasElement }) {
  const { id, width = 0, height = 0, objectFit } = element
  const { markup, viewBox } = storedDrawing(element.svgContent)
  return (
    <svg
      viewBox={element.svgViewBox ?? viewBox ?? `0 0 ${width} ${height}`}
      width="100%"
      height="100%"
      preserveAspectRatio={objectFit === 'cover' ? 'xMidYMid slice' : 'xMidYMid meet'}
      aria-hidden="true"
      className="block"
      dangerouslySetInnerHTML={{ __html: withOwnIds(markup, id) }}
    />
  )
}
