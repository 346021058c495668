import type { CanvasElement } from '~/shared/drawing/page/element'
import { cutOutline } from '~/shared/drawing/elements/boxStyleOf'
import { type ResolveStorageUrl, pictureOf } from '~/shared/drawing/elements/pictureOf'
import { outlineOf } from '~/shared/drawing/elements/shape/ShapeDrawing'
import { elementSvgTransform } from '~/shared/drawing/paint/elementBoxStyle'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'

/** A picture without an outline of its own lets through what it shows itself. */
export const isMaskedByPixels = (element: CanvasElement): boolean => element.type === 'image' && !cutOutline(element)

type Props = { element: CanvasElement; resolveStorageUrl?: ResolveStorageUrl }

/** An element as the hole through which others are seen. */
export function ClipMaskShape({ element, resolveStorageUrl }: Props) {
  const { type, width, height, clipPath, fillRule } = element
  const transform = elementSvgTransform(element)
  if (isMaskedByPixels(element)) {
    const src = resolveMediaSrc(pictureOf(element, resolveStorageUrl))
    return <image href={src} width={width} height={height} preserveAspectRatio="none" transform={transform} />
  }
  const d = (type === 'image' && cutOutline(element)) || outlineOf(element)
  const rule = clipPath?.rule ?? fillRule ?? 'nonzero'
  return <path d={d} transform={transform} fill="white" fillRule={rule} clipRule={rule} />
}
