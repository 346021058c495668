import type { CanvasElement } from '~/shared/drawing/page/element'
import { gradientToSvg, isCssGradient, isGradient } from '~/shared/drawing/paint/cssGradients'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { isLineArt, markupInPaint, storedDrawing, withOwnIds } from '~/shared/drawing/paint/storedSvg'

/** A drawing kept as markup, in the element's own colour where it has one. */
export function SvgContent({ element }: { element: CanvasElement }) {
  const { id, type, width = 0, height = 0, fill, svgBackgroundColor: ground } = element
  const { markup, viewBox } = storedDrawing(element.svgContent)
  const isArt = isLineArt(markup)
  const takesFill = type !== 'chart' && type !== 'diagram' && !!fill && fill !== 'transparent'
  const gradient = takesFill ? gradientToSvg(fill, id, width, height) : undefined
  const paint = gradient?.fill ?? (takesFill && typeof fill === 'string' ? escapeMarkup(fill) : undefined)
  const plainGround = ground && !isGradient(ground) ? escapeMarkup(ground) : undefined
  const own = withOwnIds(storedDrawing(element.svgDefs).markup + markup, id)
  const drawn = markupInPaint(own, paint, plainGround)
  return (
    <svg
      xmlns="http://www.w3.org/2000/svg"
      viewBox={element.svgViewBox ?? viewBox ?? `0 0 ${width} ${height}`}
      width="100%"
      height="100%"
      preserveAspectRatio="xMidYMid meet"
      aria-hidden="true"
      className="block"
      style={isArt && isCssGradient(ground) ? { background: ground } : undefined}
      dangerouslySetInnerHTML={{ __html: gradient ? `<defs>${gradient.defs}</defs>${drawn}` : drawn }}
    />
  )
}
