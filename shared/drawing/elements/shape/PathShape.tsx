import type { CanvasElement } from '~/shared/drawing/page/element'
import { fraction, strokeAttributes } from '~/shared/drawing/paint/strokes'

type Props = {
  element: CanvasElement
  fill: string
  stroke: string
  idPrefix?: string
  markerStart?: string
  markerEnd?: string
}

export const insideClipId = (element: CanvasElement, idPrefix = '') => `${idPrefix}stroke-inside-${element.id}`

/** An area and the outline on its edge. */
export function shapeLook(element: CanvasElement, { fill, stroke }: { fill: string; stroke: string }) {
  const { strokeWidth = 0, fillOpacity, fillRule } = element
  return { fill, fillOpacity: fraction(fillOpacity), fillRule, strokeWidth, stroke, ...strokeAttributes(element) }
}

/** A path with its outline on, within or around the edge. Only an outline on the edge has arrow heads. */
export function PathShape({ element, fill, stroke, idPrefix, markerStart, markerEnd }: Props) {
  const { svgPathData: d, strokeWidth = 0, strokeAlignment, fillOpacity, fillRule } = element
  if (!d) return null
  const area = { d, fill, fillOpacity: fraction(fillOpacity), fillRule }
  const line = { stroke, ...strokeAttributes(element) }
  // Half of a doubled outline is hidden: by the clip within the edge, or by the area painted over it.
  if (strokeAlignment === 'inside') {
    return (
      <>
        <path {...area} />
        <path
          d={d}
          fill="none"
          strokeWidth={strokeWidth * 2}
          clipPath={`url(#${insideClipId(element, idPrefix)})`}
          {...line}
        />
      </>
    )
  }
  if (strokeAlignment === 'outside') {
    return (
      <>
        <path d={d} fill="none" strokeWidth={strokeWidth * 2} {...line} />
        <path {...area} />
      </>
    )
  }
  return <path d={d} markerStart={markerStart} markerEnd={markerEnd} {...shapeLook(element, { fill, stroke })} />
}
