import type { CSSProperties } from 'react'
import type { CanvasElement } from '~/modules/create/canvas/document/element'
import { elementBoxStyle } from '~/modules/create/canvas/paint/elementBoxStyle'
import { edgeFeatherMask, elementMaskStyle } from '~/modules/create/canvas/paint/masks'
import { boxShadowCss, dropShadowCss, layerEffectsStyle } from '~/modules/create/canvas/paint/shadows'

/** Types that fill their box to its corners, so that the box can cast their shadow. */
const rectangular = new Set(['rectangle', 'image', 'video', 'table', 'frame', 'section', 'sticky'])

function clipPathCss({ clipPath }: CanvasElement): string | undefined {
  if (!clipPath?.d || clipPath.d.includes('"')) return undefined
  return clipPath.rule === 'evenodd' ? `path(evenodd, "${clipPath.d}")` : `path("${clipPath.d}")`
}

/** What either of them hides is hidden. */
function bothMasks(edges: CSSProperties, mask: CSSProperties): CSSProperties {
  if (!edges.maskImage || !mask.maskImage) return { ...edges, ...mask }
  const maskImage = `${edges.maskImage}, ${mask.maskImage}`
  return { ...edges, ...mask, maskImage, WebkitMaskImage: maskImage }
}

/** The whole look of an element's box: place, turn, shadows, masks and blending. */
export function boxStyleOf(element: CanvasElement): CSSProperties {
  const { shadow, shadows, blendMode } = element
  const clipPath = clipPathCss(element)
  const isRectangular = rectangular.has(element.type) && !clipPath
  return {
    ...elementBoxStyle(element, {
      shadow: isRectangular ? boxShadowCss(shadow, shadows) : undefined,
      shadowFilter: isRectangular ? undefined : dropShadowCss(shadow, shadows),
      layerEffects: layerEffectsStyle(element, isRectangular),
      blendMode: blendMode ? { mixBlendMode: blendMode } : undefined,
      clipPath,
    }),
    // The list of the page is the order of its layers.
    zIndex: undefined,
    ...bothMasks(edgeFeatherMask(element.softEdges), elementMaskStyle(element)),
  }
}
