import type { CanvasElement, LayerEffects, Shadow } from '~/shared/drawing/page/element'

const pixels = (...values: (number | undefined)[]) => values.map((value) => `${value ?? 0}px`).join(' ')

const boxShadow = ({ inset, offsetX, offsetY, blur, spread, color = 'rgba(0, 0, 0, 0.25)' }: Shadow) =>
  `${inset ? 'inset ' : ''}${pixels(offsetX, offsetY, blur, spread)} ${color}`

const isCast = ({ inset }: Shadow) => !inset

/** A list of shadows stands in place of the single one, even when none of them is on. */
const shadowsOf = (shadow: Shadow | undefined, shadows: Shadow[] | undefined): Shadow[] =>
  shadows?.length ? shadows : shadow ? [shadow] : []

export function boxShadowCss(shadow: Shadow | undefined, shadows: Shadow[] | undefined): string {
  const drawn = shadowsOf(shadow, shadows)
    .filter(({ enabled }) => enabled)
    .map(boxShadow)
  return drawn.length ? drawn.join(', ') : 'none'
}

/** The same shadows cast by what is drawn in place of the box, for outlines that are no rectangle. */
export function dropShadowCss(shadow: Shadow | undefined, shadows: Shadow[] | undefined): string {
  return shadowsOf(shadow, shadows)
    .filter(({ enabled, inset }) => enabled && !inset)
    .map(
      ({ offsetX, offsetY, blur, color }) =>
        `drop-shadow(${pixels(offsetX, offsetY, blur)} ${color ?? 'rgba(0, 0, 0, 0.25)'})`,
    )
    .join(' ')
}

export type EffectStyle = { boxShadow?: string; filter?: string }

function glowsAndShadows(effects: LayerEffects): Shadow[] {
  const { outerGlow, innerGlow, bevelEmboss } = effects
  const glow = {
    enabled: outerGlow?.enabled,
    blur: outerGlow?.size,
    spread: outerGlow?.spread,
    color: outerGlow?.color ?? '#ffffff',
  }
  const inner = {
    enabled: innerGlow?.enabled,
    inset: true,
    blur: innerGlow?.size,
    color: innerGlow?.color ?? '#ffffff',
  }
  const depth = bevelEmboss?.size ?? 4
  const edge = { enabled: bevelEmboss?.enabled, inset: true, blur: depth }
  return [
    ...(effects.dropShadows ?? []),
    glow,
    ...(effects.innerShadows ?? []).map((shadow) => ({ ...shadow, inset: true })),
    inner,
    { ...edge, offsetX: depth / 2, offsetY: depth / 2, color: bevelEmboss?.highlight ?? 'rgba(255, 255, 255, 0.6)' },
    { ...edge, offsetX: -depth / 2, offsetY: -depth / 2, color: bevelEmboss?.shade ?? 'rgba(0, 0, 0, 0.35)' },
  ]
}

/** Layer effects as shadows of the box, or cast by the outline where the element is no rectangle. */
export function layerEffectsStyle({ layerEffects }: CanvasElement, isRectangular: boolean): EffectStyle {
  if (!layerEffects) return {}
  const shadows = glowsAndShadows(layerEffects)
  if (!isRectangular) return { filter: dropShadowCss(undefined, shadows) || undefined }
  const text = boxShadowCss(undefined, shadows.filter(isCast))
  return { boxShadow: text === 'none' ? undefined : text }
}

/** The shadows of an element that are seen. */
export const shadowsOn = ({ shadow, shadows }: CanvasElement): Shadow[] =>
  shadowsOf(shadow, shadows).filter(({ enabled }) => enabled)

/** The shadows of an element that fall on what lies below it. */
export const castShadows = ({ shadow, shadows }: CanvasElement): Shadow[] => shadowsOf(shadow, shadows).filter(isCast)

/** Those that fall into it: they lie over all that it shows. */
export function innerShadowCss({ shadow, shadows, layerEffects }: CanvasElement): string | undefined {
  const all = [...shadowsOf(shadow, shadows), ...(layerEffects ? glowsAndShadows(layerEffects) : [])]
  const text = boxShadowCss(
    undefined,
    all.filter(({ inset }) => inset),
  )
  return text === 'none' ? undefined : text
}
