import { rgbaOf } from '~/modules/photos/model/layerColors'
import type { DirectedBlur, LayerEffects, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { drawFiltered } from './filters'
import { paintProfile } from './intensityProfile'
import type { ScratchPool, Surface } from './ScratchPool'
import { drawHalftone, drawNoise, ripple, sharpen } from './grain'
import { outlineOf } from './outlineOf'

type On<Name extends keyof LayerEffects> = NonNullable<LayerEffects[Name]>

/** Draws what a surface shows onto another one, or anew onto itself. */
export function layOn(target: Surface, { canvas, x, y }: Surface): void {
  target.context.drawImage(canvas, x, y)
}

function copyOf(surface: Surface, pool: ScratchPool, filter = 'none'): Surface {
  const { canvas, x, y } = surface
  const copy = pool.acquireScratch(canvas.width, canvas.height, x, y)
  drawFiltered(copy, surface, filter, pool)
  return copy
}

function clear({ context, canvas, x, y }: Surface): void {
  context.clearRect(x, y, canvas.width, canvas.height)
}

/** The filter of a brushed effect; nothing for those that are worked out pixel by pixel. */
export function getEffectFilter(type: string, strength: number, scale = 1): string | undefined {
  const filters: Record<string, string | undefined> = {
    blur: `blur(${Math.max(1, Math.round(strength * 20)) * scale}px)`,
    brighten: `brightness(${1 + 1.5 * strength})`,
    darken: `brightness(${1 - 0.8 * strength})`,
    saturate: `saturate(${1 + 3 * strength})`,
    desaturate: `saturate(${1 - strength})`,
    contrast: `contrast(${1 + 2 * strength})`,
  }
  return filters[type]
}

/** Puts the changed picture in the place of the present one as far as the mask says. */
function mixIn(surface: Surface, changed: Surface, paintMask: (mask: Surface) => void, pool: ScratchPool): void {
  const { canvas, context, x, y } = surface
  const mask = pool.acquireScratch(canvas.width, canvas.height, x, y)
  paintMask(mask)
  changed.context.globalCompositeOperation = 'destination-in'
  layOn(changed, mask)
  context.globalCompositeOperation = 'destination-out'
  layOn(surface, mask)
  // What is missing in one is there in the other, so both add up to a whole.
  context.globalCompositeOperation = 'lighter'
  layOn(surface, changed)
  context.globalCompositeOperation = 'source-over'
  pool.releaseScratch(mask)
}

/** Blurs the colours and leaves the outline as it is: a photo keeps its edges. */
function blurWithin(surface: Surface, radius: number, pool: ScratchPool): Surface {
  const changed = copyOf(surface, pool, `blur(${radius}px)`)
  // Near the edge the blur has let some of the ground in. Laid on itself, it is as dense as before.
  for (let time = 0; time < 5; time++) layOn(changed, changed)
  changed.context.globalCompositeOperation = 'destination-in'
  layOn(changed, surface)
  changed.context.globalCompositeOperation = 'source-over'
  return changed
}

const softStep = [
  { position: 0.25, intensity: 0 },
  { position: 1, intensity: 1 },
]
const bothSides = [
  { position: 0, intensity: 1 },
  { position: 0.4, intensity: 0 },
  { position: 0.6, intensity: 0 },
  { position: 1, intensity: 1 },
]

function drawDirectedBlur(
  surface: Surface,
  { bounds }: PhotoLayer,
  blur: DirectedBlur,
  isLinear: boolean,
  pool: ScratchPool,
) {
  const { x = 0.5, y = 0.5, radius = 0.5, angle = 0, blurStrength } = blur
  const [centerX, centerY] = [bounds.x + x * bounds.width, bounds.y + y * bounds.height]
  const distance = Math.max(1, radius * Math.max(bounds.width, bounds.height))
  const changed = blurWithin(surface, blurStrength, pool)
  const paint = ({ context, canvas, x: left, y: top }: Surface) => {
    const turn = ((angle + 90) * Math.PI) / 180
    const [aside, down] = [Math.cos(turn) * distance, Math.sin(turn) * distance]
    context.fillStyle = isLinear
      ? paintProfile(
          context.createLinearGradient(centerX - aside, centerY - down, centerX + aside, centerY + down),
          bothSides,
        )
      : paintProfile(context.createRadialGradient(centerX, centerY, 0, centerX, centerY, distance), softStep)
    context.fillRect(left, top, canvas.width, canvas.height)
  }
  mixIn(surface, changed, paint, pool)
  pool.releaseScratch(changed)
}

/** Shadows are drawn by something that stands outside of the picture. */
const aside = 20_000

function castShadow(target: Surface, from: Surface, { offsetX, offsetY, blur, color, opacity }: On<'shadow'>): void {
  const { context } = target
  context.shadowColor = rgbaOf(color, opacity)
  context.shadowBlur = blur * 2
  context.shadowOffsetX = aside + offsetX
  context.shadowOffsetY = offsetY
  context.drawImage(from.canvas, from.x - aside, from.y)
  context.shadowColor = 'transparent'
}

function drawShadow(surface: Surface, shadow: On<'shadow'>, pool: ScratchPool, form?: Surface): void {
  const { context, canvas, x, y } = surface
  const { spread = 0 } = shadow
  const whole = form ? copyOf(surface, pool) : surface
  if (form) layOn(whole, form)
  const body = copyOf(whole, pool)
  if (spread > 0) {
    for (let turn = 0; turn < 12; turn++) {
      const angle = (turn * Math.PI) / 6
      body.context.drawImage(whole.canvas, x + Math.cos(angle) * spread, y + Math.sin(angle) * spread)
    }
  }
  context.globalCompositeOperation = 'destination-over'
  if (form) {
    // It lies around the layer, and is not seen through it.
    const shade = pool.acquireScratch(canvas.width, canvas.height, x, y)
    castShadow(shade, body, shadow)
    shade.context.globalCompositeOperation = 'destination-out'
    layOn(shade, form)
    layOn(surface, shade)
    pool.releaseScratch(shade)
  } else castShadow(surface, body, shadow)
  context.globalCompositeOperation = 'source-over'
  if (form) pool.releaseScratch(whole)
  pool.releaseScratch(body)
}

/** Lays something on a layer, within its form. Where its own paint is faded, only `form` still knows that. */
function layWithin(surface: Surface, laid: Surface, form?: Surface): void {
  if (form) {
    laid.context.globalCompositeOperation = 'destination-in'
    layOn(laid, form)
  }
  surface.context.globalCompositeOperation = form ? 'source-over' : 'source-atop'
  layOn(surface, laid)
  surface.context.globalCompositeOperation = 'source-over'
}

/** What lies around the layer throws its shadow into it. */
function drawInnerShadow(surface: Surface, effect: On<'innerShadow'>, pool: ScratchPool, form?: Surface): void {
  const { offsetX = 0, offsetY = 4, blur = 12, color = '#000000', opacity = 0.5 } = effect
  const { canvas, x, y } = surface
  // What fills its box has its surroundings outside of it.
  const reach = Math.ceil(Math.max(Math.abs(offsetX), Math.abs(offsetY)) + 3 * blur) + 1
  const [wide, high] = [canvas.width + 2 * reach, canvas.height + 2 * reach]
  const around = pool.acquireScratch(wide, high, x - reach, y - reach)
  around.context.fillRect(x - reach, y - reach, wide, high)
  around.context.globalCompositeOperation = 'destination-out'
  layOn(around, form ?? surface)
  const shade = pool.acquireScratch(canvas.width, canvas.height, x, y)
  castShadow(shade, around, { enabled: true, offsetX, offsetY, blur, color, opacity })
  layWithin(surface, shade, form)
  pool.releaseScratch(around)
  pool.releaseScratch(shade)
}

function drawOverlays({ context, canvas, x, y }: Surface, { bounds, effects = {} }: PhotoLayer): void {
  const { fill, gradientOverlay } = effects
  if (fill?.enabled) {
    context.fillStyle = rgbaOf(fill.color, fill.opacity)
    context.fillRect(x, y, canvas.width, canvas.height)
  }
  if (gradientOverlay?.enabled) {
    const { x1, y1, x2, y2, stops, gradientType } = gradientOverlay
    const at = (left: number, top: number): [number, number] => [
      bounds.x + left * bounds.width,
      bounds.y + top * bounds.height,
    ]
    const [from, to] = [at(x1, y1), at(x2, y2)]
    const gradient =
      gradientType === 'radial'
        ? context.createRadialGradient(...from, 0, ...from, Math.max(1, Math.hypot(to[0] - from[0], to[1] - from[1])))
        : context.createLinearGradient(...from, ...to)
    for (const { offset, r, g, b, a = 1 } of stops) gradient.addColorStop(offset, `rgba(${r}, ${g}, ${b}, ${a})`)
    context.fillStyle = gradient
    context.fillRect(x, y, canvas.width, canvas.height)
  }
}

/** Leaves that much of a layer's own paint. Gives its form as it was. */
function fade(surface: Surface, share: number, pool: ScratchPool): Surface {
  const form = copyOf(surface, pool)
  clear(surface)
  surface.context.globalAlpha = share
  layOn(surface, form)
  surface.context.globalAlpha = 1
  return form
}

function blurAll(surface: Surface, radius: number, pool: ScratchPool): void {
  const blurred = copyOf(surface, pool, `blur(${radius}px)`)
  clear(surface)
  layOn(surface, blurred)
  pool.releaseScratch(blurred)
}

/** Along the layer's outline, or its box where it has none, within its opacity. */
export function drawStrokeEffect(context: CanvasRenderingContext2D, layer: PhotoLayer): void {
  const { bounds, effects } = layer
  const stroke = effects?.stroke
  if (!stroke?.enabled || stroke.width <= 0) return
  const { color, opacity, width, position } = stroke
  const out = position === 'outside' ? width / 2 : position === 'inside' ? -width / 2 : 0
  const grown = {
    x: bounds.x - out,
    y: bounds.y - out,
    width: Math.max(0, bounds.width + 2 * out),
    height: Math.max(0, bounds.height + 2 * out),
  }
  context.save()
  context.globalAlpha = opacity / 100
  context.strokeStyle = rgbaOf(color)
  context.lineWidth = width
  // Within a picture nothing of its corners shows beside the line.
  context.lineJoin = position === 'inside' ? 'miter' : 'round'
  context.stroke(outlineOf({ ...layer, bounds: grown, cornerRadius: undefined }))
  context.restore()
}

/** An effect that a brush has laid on parts of a layer. */
export type BrushMask = { paint: (mask: Surface) => void; type: string; strength: number }

function drawBrushed(surface: Surface, { paint, type, strength }: BrushMask, scale: number, pool: ScratchPool): void {
  const changed = copyOf(surface, pool, getEffectFilter(type, strength, scale))
  if (type === 'noise') drawNoise(changed, strength * 60)
  else if (type === 'halftone') drawHalftone(changed, (6 + strength * 24) * scale, pool)
  else if (type === 'sharpen') sharpen(changed, strength * 2)
  else if (type === 'distort') ripple(changed, surface, strength * 24 * scale, 90 * scale)
  mixIn(surface, changed, paint, pool)
  pool.releaseScratch(changed)
}

/** All effects of a layer, on the surface that holds its picture. */
export function drawEffects(surface: Surface, layer: PhotoLayer, brushed: BrushMask[], pool: ScratchPool): void {
  const { effects = {}, drawnScale = 1, paintOpacity = 1 } = layer
  const { blur, noise, halftone, innerShadow, shadow, spotBlur, linearBlur } = effects
  for (const mask of brushed) drawBrushed(surface, mask, drawnScale, pool)
  const form = paintOpacity < 1 ? fade(surface, paintOpacity, pool) : undefined
  if (effects.fill?.enabled || effects.gradientOverlay?.enabled) {
    const { canvas, x, y } = surface
    const over = pool.acquireScratch(canvas.width, canvas.height, x, y)
    drawOverlays(over, layer)
    layWithin(surface, over, form)
    pool.releaseScratch(over)
  }
  if (noise?.enabled) drawNoise(surface, noise.amount ?? 20)
  if (halftone?.enabled) drawHalftone(surface, halftone.size ?? 12, pool)
  if (innerShadow?.enabled) drawInnerShadow(surface, innerShadow, pool, form)
  for (const one of effects.spotBlurs ?? [spotBlur])
    if (one?.enabled) drawDirectedBlur(surface, layer, one, false, pool)
  for (const one of effects.linearBlurs ?? [linearBlur])
    if (one?.enabled) drawDirectedBlur(surface, layer, one, true, pool)
  if (blur?.enabled && blur.radius > 0) blurAll(surface, blur.radius, pool)
  drawStrokeEffect(surface.context, layer)
  if (shadow?.enabled) drawShadow(surface, shadow, pool, form)
  if (form) pool.releaseScratch(form)
}
