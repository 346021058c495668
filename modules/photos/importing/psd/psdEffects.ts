/*
 * Turns the layer effects of a file into those that photos can draw, and names the ones that get
 * lost. For a whole layer, effectsOf takes the first active effect of each kind and makes the
 * shadows first. Glows, and strokes without an outline to follow, are drawn as shadows too, so
 * they get a place only where no real shadow has taken it. That order decides what is drawn and
 * what ends up in the list of losses.
 */
import type {
  GradientStyle,
  Layer,
  LayerEffectInnerGlow,
  LayerEffectShadow,
  LayerEffectsInfo,
  LayerEffectsOuterGlow,
  LayerEffectStroke,
  UnitsValue,
} from 'ag-psd'
import { hexOf } from '~/modules/photos/model/layerColors'
import type { LayerEffects } from '~/modules/photos/model/photoLayer'
import { colorOf, stopsOf } from './psdColors'

type Light = { globalAngle?: number }

const pixels = (size: UnitsValue | undefined, usual = 0) => size?.value ?? usual
/**
 * An effect without the flag counts as on; only an explicit false turns it off.
 */
const isOn = (effect: { enabled?: boolean } | undefined) => effect !== undefined && effect.enabled !== false

/** A layer may have several effects of a kind; photos show the first that is on. */
export function flattenPsdEffects({ effects }: Pick<Layer, 'effects'>) {
  // The switch for all effects of the layer wins over the single ones.
  if (!effects || effects.disabled) return undefined
  const first = <Effect extends { enabled?: boolean }>(list: Effect[] = []) => list.find(isOn)
  return {
    dropShadow: first(effects.dropShadow),
    innerShadow: first(effects.innerShadow),
    colorOverlay: first(effects.solidFill),
    gradientOverlay: first(effects.gradientOverlay),
    stroke: first(effects.stroke),
    outerGlow: isOn(effects.outerGlow) ? effects.outerGlow : undefined,
    innerGlow: isOn(effects.innerGlow) ? effects.innerGlow : undefined,
    bevelEmboss: isOn(effects.bevel) ? effects.bevel : undefined,
    satin: isOn(effects.satin) ? effects.satin : undefined,
    patternOverlay: isOn(effects.patternOverlay) ? effects.patternOverlay : undefined,
  }
}

/** The file says where the light comes from: the shadow falls to the other side. */
function shadowOf(shadow: LayerEffectShadow, { globalAngle }: Light) {
  const { angle = 120, useGlobalLight, distance, size, choke, color, opacity = 1 } = shadow
  // The global angle counts only if the shadow asks for it and the file has one, otherwise its
  // own. An angle of 120 turns into 60 degrees with y growing downwards, so a distance of 10 gives
  // offsets of 5 and 9.
  const falls = ((180 - ((useGlobalLight ? globalAngle : undefined) ?? angle)) * Math.PI) / 180
  const away = pixels(distance, 5)
  // The choke is a percentage of the size: size 20 with choke 25 gives a blur of 10 and a spread
  // of 5.
  const blur = pixels(size, 5)
  return {
    enabled: true,
    offsetX: Math.round(Math.cos(falls) * away),
    offsetY: Math.round(Math.sin(falls) * away),
    // A photo counts half of the way over which an edge fades.
    blur: blur / 2,
    spread: (blur * pixels(choke)) / 100,
    color: hexOf(colorOf(color)) ?? '#000000',
    opacity,
  }
}

export function psdShadowsToEffects(
  { dropShadow, innerShadow }: Pick<LayerEffectsInfo, 'dropShadow' | 'innerShadow'>,
  light: Light = {},
): LayerEffects {
  // The list may hold effects that are switched off, so each kind is searched for its first active
  // one.
  const [outer, inner] = [dropShadow?.find(isOn), innerShadow?.find(isOn)]
  return {
    ...(outer && { shadow: shadowOf(outer, light) }),
    ...(inner && { innerShadow: shadowOf(inner, light) }),
  }
}

/** Where the colours of a gradient begin and end in a box, as shares of it. The angle counts against the clock. */
export function gradientLine(style: GradientStyle = 'linear', angle = 0, scale = 1) {
  const turn = (angle * Math.PI) / 180
  // The line runs through the middle of the box, and the minus turns the angle for a y that grows
  // downwards. At 90 degrees and scale 1 it goes from the bottom (y 1) to the top (y 0).
  const [across, down] = [(Math.cos(turn) * scale) / 2, (-Math.sin(turn) * scale) / 2]
  // The first point is the centre and the second lies on the rim, so the angle has no say here.
  if (style === 'radial') return { gradientType: 'radial', x1: 0.5, y1: 0.5, x2: 0.5 + scale / 2, y2: 0.5 }
  return { gradientType: 'linear', x1: 0.5 - across, y1: 0.5 - down, x2: 0.5 + across, y2: 0.5 + down }
}

/** A glow lies evenly around all edges. */
const glowOf = (glow: LayerEffectsOuterGlow | LayerEffectInnerGlow) =>
  shadowOf({ ...glow, distance: { units: 'Pixels', value: 0 } }, {})

/** A line around the layer. Photos draw it along outlines and boxes, and around all else as a shadow with hard edges. */
function strokeOf(stroke: LayerEffectStroke, hasOutline: boolean, hasShadow: boolean): LayerEffects | undefined {
  const { size, position = 'outside', fillType = 'color', color, opacity = 1 } = stroke
  const width = pixels(size, 3)
  const look = { enabled: true, color: hexOf(colorOf(color)) ?? '#000000' }
  // A stroke of a gradient or pattern gives nothing, which effectsOf then reports as lost.
  if (fillType !== 'color') return undefined
  // A stroke takes its opacity in percent, a shadow as a share: 0.5 becomes 50 here and stays 0.5
  // below.
  if (hasOutline) return { stroke: { ...look, opacity: Math.round(opacity * 100), width, position } }
  // A shadow only shows outside the layer, and there is room for just one, so inner and centred
  // strokes are lost here.
  const isShadow = position === 'outside' && !hasShadow
  return isShadow ? { shadow: { ...look, opacity, offsetX: 0, offsetY: 0, blur: 0, spread: width } } : undefined
}

/** What photos can show of the effects, and the names of the others. */
export function effectsOf(
  layer: Pick<Layer, 'effects'>,
  light: Light,
  hasOutline = false,
): { effects?: LayerEffects; lost: string[] } {
  const found = flattenPsdEffects(layer)
  if (!found) return { lost: [] }
  const { dropShadow, innerShadow, colorOverlay, gradientOverlay, outerGlow, innerGlow } = found
  const shadows = psdShadowsToEffects(
    { dropShadow: dropShadow && [dropShadow], innerShadow: innerShadow && [innerShadow] },
    light,
  )
  const glow = outerGlow && !shadows.shadow ? glowOf(outerGlow) : undefined
  // A glow from the centre has no likeness to an inner shadow, which begins at the edges.
  const innerLight = innerGlow && innerGlow.source !== 'center' && !shadows.innerShadow ? glowOf(innerGlow) : undefined
  // A glow that became a shadow blocks the place as well. This keeps the stroke, spread later into
  // the effects, from overwriting either.
  const stroke = found.stroke && strokeOf(found.stroke, hasOutline, Boolean(glow ?? shadows.shadow))
  const gradient = gradientOverlay?.gradient?.type === 'solid' ? gradientOverlay.gradient : undefined
  const effects: LayerEffects = {
    ...shadows,
    ...(glow && { shadow: glow }),
    ...(innerLight && { innerShadow: innerLight }),
    ...stroke,
    ...(colorOverlay && {
      fill: {
        enabled: true,
        color: hexOf(colorOf(colorOverlay.color)) ?? '#000000',
        opacity: colorOverlay.opacity ?? 1,
      },
    }),
    ...(gradient &&
      gradientOverlay && {
        gradientOverlay: {
          enabled: true,
          stops: stopsOf(gradient, gradientOverlay.reverse).map((stop) => ({
            ...stop,
            a: (stop.a ?? 1) * (gradientOverlay.opacity ?? 1),
          })),
          ...gradientLine(gradientOverlay.type, gradientOverlay.angle, (gradientOverlay.scale ?? 100) / 100),
        },
      }),
  }
  // An effect is lost if the file has it switched on but nothing was made of it above.
  const lost = [
    found.stroke && !stroke && 'stroke',
    outerGlow && !glow && 'outer glow',
    innerGlow && !innerLight && 'inner glow',
    found.bevelEmboss && 'bevel',
    found.satin && 'satin',
    found.patternOverlay && 'pattern overlay',
  ].filter((name) => typeof name === 'string')
  // The key is left out when nothing can be drawn, even if something was lost: layerOf takes its
  // absence as a sign to fold the fill opacity into the layer's opacity.
  return { lost, ...(Object.keys(effects).length > 0 && { effects }) }
}
