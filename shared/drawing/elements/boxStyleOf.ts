import type { CSSProperties } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { cornersOf } from '~/shared/drawing/paint/corners'
import { shapePath } from './shape/shapePaths'
import { elementBoxStyle } from '~/shared/drawing/paint/elementBoxStyle'
import { edgeFeatherMask, elementMaskStyle } from '~/shared/drawing/paint/masks'
import { boxShadowCss, castShadows, dropShadowCss, layerEffectsStyle } from '~/shared/drawing/paint/shadows'

/** Types that fill their box to its corners, so that the box can cast their shadow. */
const rectangular = new Set(['rectangle', 'image', 'video', 'table', 'frame', 'section', 'sticky'])

/** The outline to which an element is cut, where that is not its box. */
export function cutOutline(element: CanvasElement): string | undefined {
  const { type, clipPath, maskShape, width = 0, height = 0 } = element
  if (clipPath?.d || type !== 'image' || !maskShape) return clipPath?.d
  return shapePath(maskShape, width, height, cornersOf(element))
}

export const isRectangular = (element: CanvasElement): boolean => rectangular.has(element.type) && !cutOutline(element)

export function clipPathCss(element: CanvasElement): string | undefined {
  const d = cutOutline(element)
  if (!d || d.includes('"')) return undefined
  return element.clipPath?.rule === 'evenodd' ? `path(evenodd, "${d}")` : `path("${d}")`
}

/** What either of them hides is hidden. */
function bothMasks(edges: CSSProperties, mask: CSSProperties): CSSProperties {
  if (!edges.maskImage || !mask.maskImage) return { ...edges, ...mask }
  const maskImage = `${edges.maskImage}, ${mask.maskImage}`
  return { ...edges, ...mask, maskImage, WebkitMaskImage: maskImage }
}

/** The whole look of an element's box: place, turn, shadows, masks and blending. */
export function boxStyleOf(element: CanvasElement): CSSProperties {
  const { type, blendMode } = element
  const shadows = castShadows(element)
  const isBox = isRectangular(element)
  return {
    ...elementBoxStyle(element, {
      shadow: isBox ? boxShadowCss(undefined, shadows) : undefined,
      shadowFilter: isBox ? undefined : dropShadowCss(undefined, shadows),
      layerEffects: layerEffectsStyle(element, isBox),
      blendMode: blendMode ? { mixBlendMode: blendMode } : undefined,
      // A picture is cut within its box, so that the box can cast the shadow of what is left.
      clipPath: type === 'image' ? undefined : clipPathCss(element),
    }),
    // The list of the page is the order of its layers.
    zIndex: undefined,
    ...bothMasks(edgeFeatherMask(element.softEdges), elementMaskStyle(element)),
  }
}
