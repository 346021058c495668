import type { CanvasElement } from '~/shared/drawing/page/element'
import { ShapeSvg } from '~/shared/drawing/elements/shape/ShapeSvg'
import { paintToCss } from '~/shared/drawing/paint/cssGradients'
import { connectorPaths, usualWidth } from './connectorPaths'

/** Readable on paper and, where a board says otherwise, on its ground. */
const usualColor = 'var(--board-line, #566072)'

/** A line between two elements, with what it has at its ends. */
export function ConnectorDrawing({ element }: { element: CanvasElement }) {
  const { width = 0, height = 0, stroke, strokeWidth = usualWidth } = element
  const { line, heads } = connectorPaths(element)
  const color = stroke ? paintToCss(stroke, element) : usualColor
  const look = { stroke: color, strokeWidth, fill: 'none' }
  return (
    <ShapeSvg width={Math.max(1, width)} height={Math.max(1, height)}>
      <path d={line} style={look} strokeLinejoin="round" />
      {heads.map((head, end) => (
        <path
          key={end}
          d={head?.path ?? ''}
          transform={head?.transform}
          style={head?.filled ? { fill: color, stroke: 'none' } : { ...look, strokeWidth: 1.5 }}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      ))}
    </ShapeSvg>
  )
}

/** Around the line, where a press still means it. */
export const ConnectorReach = ({ element }: { element: CanvasElement }) => (
  <svg
    className="shape-drawing pointer-events-none absolute top-0 left-0 block size-px overflow-visible"
    aria-hidden="true"
  >
    <path d={connectorPaths(element).line} fill="none" stroke="transparent" strokeWidth={18} />
  </svg>
)

/** Writes another way onto a connector that is drawn already: while its ends are dragged nothing is drawn again. */
export function showConnector(box: Element, element: CanvasElement): void {
  const { line, heads } = connectorPaths(element)
  const paths = box.querySelectorAll('path')
  const write = (path: SVGPathElement | undefined, field: string, value = '') => {
    if (path && path.getAttribute(field) !== value) path.setAttribute(field, value)
  }
  write(paths[0], 'd', line)
  for (const [end, head] of heads.entries()) write(paths[end + 1], 'transform', head?.transform)
  // Its reach lies above it.
  write(paths[3], 'd', line)
  box
    .querySelector('svg')
    ?.setAttribute('viewBox', `0 0 ${Math.max(1, element.width ?? 0)} ${Math.max(1, element.height ?? 0)}`)
}
