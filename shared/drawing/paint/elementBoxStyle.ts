import type { CSSProperties } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { cornerRadiusCss } from './corners'
import type { EffectStyle } from './shadows'

type BoxPaint = {
  /** Shadows of the box, and those cast by what is drawn in it. */
  shadow?: string
  shadowFilter?: string
  layerEffects?: EffectStyle
  blendMode?: CSSProperties
  adjustments?: { filter?: string }
  clipPath?: string
}

const joined = (parts: (string | undefined)[], separator: string) => parts.filter(Boolean).join(separator) || undefined

/** "top-left" and "top left" both mean that corner; no origin means the centre. */
export const transformOriginCss = (origin: string | undefined): string | undefined => origin?.replaceAll('-', ' ')

export function elementTransform(element: CanvasElement): string | undefined {
  const { rotation = 0, scaleX = 1, scaleY = 1, skewX = 0, skewY = 0 } = element
  return joined(
    [
      rotation !== 0 ? `rotate(${rotation}deg)` : '',
      scaleX !== 1 || scaleY !== 1 ? `scale(${scaleX}, ${scaleY})` : '',
      skewX !== 0 || skewY !== 0 ? `skew(${skewX}deg, ${skewY}deg)` : '',
    ],
    ' ',
  )
}

/** The box that holds an element, on its page or in its container. */
export function elementBoxStyle(element: CanvasElement, paint: BoxPaint = {}): CSSProperties {
  const { shadow, shadowFilter, layerEffects, blendMode, adjustments, clipPath } = paint
  return {
    position: 'absolute',
    left: element.x ?? 0,
    top: element.y ?? 0,
    width: element.width,
    height: element.height,
    opacity: element.opacity === undefined ? undefined : Math.min(element.opacity, 1),
    zIndex: element.zIndex,
    clipPath,
    transform: elementTransform(element),
    transformOrigin: transformOriginCss(element.transformOrigin),
    boxShadow: joined([shadow === 'none' ? '' : shadow, layerEffects?.boxShadow], ', '),
    filter: joined([shadowFilter, layerEffects?.filter, adjustments?.filter, element.cssFilter], ' '),
    borderRadius: cornerRadiusCss(element),
    overflow: element.type === 'text' && element.textResize === 'auto-width' ? 'visible' : undefined,
    ...blendMode,
  }
}

/** The same place and turn within an SVG, about the element's centre. */
export function elementSvgTransform(element: CanvasElement): string {
  const { x = 0, y = 0, width = 0, height = 0, rotation = 0, scaleX = 1, scaleY = 1, skewX = 0, skewY = 0 } = element
  const turns = [
    rotation !== 0 && `rotate(${rotation})`,
    (scaleX !== 1 || scaleY !== 1) && `scale(${scaleX} ${scaleY})`,
    skewX !== 0 && `skewX(${skewX})`,
    skewY !== 0 && `skewY(${skewY})`,
  ].filter(Boolean)
  const centred = turns.length
    ? [`translate(${width / 2} ${height / 2})`, ...turns, `translate(${-width / 2} ${-height / 2})`]
    : []
  return [`translate(${x} ${y})`, ...centred].join(' ')
}
