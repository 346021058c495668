import type { CanvasElement, ElementPatch, OpacityMask, Shadow } from '~/shared/drawing/page/element'
import type { Pattern } from '~/shared/drawing/paint/patterns'
import { shadowsOn } from '~/shared/drawing/paint/shadows'
import { type Text, text } from '~/packages/core/text'

export type LayerEffect = 'outerGlow' | 'innerGlow' | 'bevelEmboss'

/** Larger things cast larger shadows. */
const reachOf = ({ width = 100, height = 100 }: CanvasElement) => Math.max(2, Math.round(Math.min(width, height) / 20))

export function newShadow(element: CanvasElement, inset: boolean): Shadow {
  const reach = reachOf(element)
  return { enabled: true, inset, offsetX: 0, offsetY: reach, blur: reach * 2, spread: 0, color: '#121a2b4d' }
}

/** One list of shadows, in which those that are off have no place. */
export function withShadows(shadows: Shadow[]): ElementPatch {
  return { shadow: undefined, shadows: shadows.length ? shadows : undefined }
}

const firstLooks: Record<LayerEffect, Record<string, string>> = {
  outerGlow: { color: '#ffd166' },
  innerGlow: { color: '#ffffff' },
  bevelEmboss: { highlight: '#ffffff99', shade: '#00000059' },
}

export const layerEffectOf = (element: CanvasElement, name: LayerEffect): Record<string, unknown> =>
  element.layerEffects?.[name] ?? {}

export const hasLayerEffect = (name: LayerEffect) => (element: CanvasElement) => !!element.layerEffects?.[name]?.enabled

export function withLayerEffect(
  element: CanvasElement,
  name: LayerEffect,
  next: Record<string, unknown>,
): ElementPatch {
  const first = { ...firstLooks[name], size: reachOf(element) * 3 }
  return {
    layerEffects: { ...element.layerEffects, [name]: { ...first, ...layerEffectOf(element, name), ...next } },
  }
}

const firstFade: OpacityMask = { type: 'linear', angle: 180, start: 40, end: 100 }
const firstPattern = ({ width = 100, height = 100 }: CanvasElement): Pattern => ({
  type: 'stripes',
  scale: Math.max(4, Math.round(Math.min(width, height) / 10)),
  rotation: 45,
  color: '#ffffff80',
})

type SingleEffect = {
  id: string
  label: Text
  isOn: (element: CanvasElement) => boolean
  turn: (element: CanvasElement, isOn: boolean) => ElementPatch
}

const layerEffect = (id: LayerEffect, label: Text): SingleEffect => ({
  id,
  label,
  isOn: hasLayerEffect(id),
  turn: (element, enabled) => withLayerEffect(element, id, { enabled }),
})

/** What an element can have once. */
export const singleEffects = {
  outerGlow: layerEffect('outerGlow', text('editor:effects.outerGlow', 'Outer glow')),
  innerGlow: layerEffect('innerGlow', text('editor:effects.innerGlow', 'Inner glow')),
  bevelEmboss: layerEffect('bevelEmboss', text('editor:effects.bevel', 'Raised edge')),
  softEdges: {
    id: 'softEdges',
    label: text('editor:effects.softEdges', 'Soft edges'),
    isOn: ({ softEdges = 0 }) => softEdges > 0,
    turn: (element, isOn) => ({ softEdges: isOn ? reachOf(element) : undefined }),
  },
  fade: {
    id: 'fade',
    label: text('editor:fade.title', 'Fade out'),
    isOn: ({ opacityMask }) => !!opacityMask?.enabled,
    turn: ({ opacityMask }, enabled) => ({ opacityMask: { ...firstFade, ...opacityMask, enabled } }),
  },
  pattern: {
    id: 'pattern',
    label: text('editor:pattern.title', 'Pattern'),
    isOn: ({ pattern }) => !!pattern?.enabled,
    turn: (element, enabled) => ({ pattern: { ...firstPattern(element), ...element.pattern, enabled } }),
  },
} satisfies Record<string, SingleEffect>

/** How many effects can be seen of an element. */
export const effectCount = (element: CanvasElement): number =>
  shadowsOn(element).length + Object.values(singleEffects).filter(({ isOn }) => isOn(element)).length
