import type { CanvasElement } from '~/shared/drawing/page/element'
import { unionOf } from '~/shared/drawing/vectors/geometry'

const [widest, highest, usualSide] = [180, 90, 200]

const colorOf = (usual: string, ...colors: CanvasElement['fill'][]) =>
  colors.find((color): color is string => typeof color === 'string' && color !== '') ?? usual

/** A small map of the sections and notes of a board. */
export function WhiteboardTemplatePreview({ elements }: { elements: CanvasElement[] }) {
  const byId = new Map(elements.map((element) => [element.id, element]))
  const placed = elements.flatMap((element) => {
    const { x, y, width = usualSide, height = usualSide, parentId = '' } = element
    if (x === undefined || y === undefined) return []
    const { x: left = 0, y: top = 0 } = byId.get(parentId) ?? {}
    return { element, box: { x: x + left, y: y + top, width, height } }
  })
  const around = unionOf(placed.map(({ box }) => box))
  if (!around) return null
  const [width, height] = [Math.max(1, around.width), Math.max(1, around.height)]
  const scale = Math.min(widest / width, highest / height)
  const drawn = (type: string, radius: number, opacity: number, color: (element: CanvasElement) => string) =>
    placed.map(({ element, box }) =>
      element.type === type ? (
        <rect key={element.id} {...box} rx={radius} opacity={opacity} fill={color(element)} />
      ) : null,
    )
  return (
    <svg
      viewBox={`${around.x} ${around.y} ${width} ${height}`}
      width={width * scale}
      height={height * scale}
      aria-hidden="true"
    >
      {drawn('section', 8, 0.6, ({ fill }) => colorOf('#e5e5e5', fill))}
      {drawn('sticky', 4, 0.9, ({ fill, stickyColor }) => colorOf('#fde68a', stickyColor, fill))}
    </svg>
  )
}
