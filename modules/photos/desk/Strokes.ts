/*
 * Runs the strokes of the photo tools on a layer. An order picks a tool, which gives back a stroke
 * that takes points and is then ended. A dab placer turns the points into presses, spaced by the
 * distance that its callback returns. Painting, erasing, copying and liquifying change the layer
 * press by press, while healing gathers its presses and works once at the end. Changes go through
 * one routine that cuts a box to the layer, reads it, hands it to the tool, writes it back and
 * reports it.
 */
import type { BrushRecord } from '~/modules/photos/brushes/brushRecord'
import {
  type BrushDab,
  type BrushSettings,
  type BrushStrokeState,
  startStroke,
} from '~/modules/photos/brushes/brushSettings'
import { roundBrushTip, tipSize } from '~/modules/photos/brushes/brushTip'
import { brushBlendFunction } from '~/modules/photos/brushes/blendColors'
import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import { createDabPlacer, type StrokePoint } from '~/modules/photos/brushes/placeDabs'
import { eraseDab, stampBrushDab } from '~/modules/photos/brushes/stampDab'
import { cloneDab, findCloneSource } from '~/modules/photos/retouching/clone'
import { healReach } from '~/modules/photos/retouching/healReach'
import { healRegion } from '~/modules/photos/retouching/healRegion'
import { liquifyStep } from '~/modules/photos/retouching/liquify'
import type { PixelSource } from '~/modules/photos/selections/photoSelection'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import type { StrokeOrder } from './deskOrders'
import type { LayerPixels } from './LayerPixels'

/** What is seen where a part of the layer lies. */
export type ReadSeen = (box: Box) => PixelBuffer
export type Stroke = { move: (point: StrokePoint) => void; end: (seen?: ReadSeen) => void }

type Told = (changed: Box) => void

/**
 * The width is odd so that the pixel of the point is in the middle, with two pixels to spare
 * around the tip. Size 10 at x 20.6 gives a half of 7, so columns 13 to 27.
 */
const square = ({ x, y }: Point, size: number): Box => {
  const half = Math.ceil(size / 2) + 2
  return { x: Math.floor(x) - half, y: Math.floor(y) - half, width: 2 * half + 1, height: 2 * half + 1 }
}

/** Changes a part of the layer, whose corner lies at the point that the work is told. */
function change(layer: LayerPixels, box: Box, tell: Told, work: (pixels: PixelBuffer, corner: Box) => void): void {
  // A box beside the layer ends here, with nothing written or told. Otherwise the tool gets the
  // corner of the cut part, not of the box it asked for, so its positions still hold at the
  // border.
  const within = layer.within(box)
  if (!within) return
  const pixels = layer.read(within)
  work(pixels, within)
  layer.write(within, pixels)
  tell(within)
}

/** What pressure, direction and chance make of one press. */
function dabOf(
  brush: BrushRecord,
  color: BrushDab['color'],
  { pressure }: StrokePoint,
  direction: number,
  state: BrushStrokeState,
): BrushDab & { scatter: number } {
  const { controls } = brush
  // A random control takes a draw from the stroke's state, so the order of these calls decides
  // which draw goes to which part. Moving one changes the look that a seed gives.
  const share = (part: keyof typeof controls) => {
    const source = controls[part]
    return source === 'pressure' ? pressure : source === 'random' ? state.random() : 1
  }
  const turn = controls.angle === 'direction' ? direction : controls.angle === 'off' ? 0 : share('angle') * 360
  return {
    size: Math.max(1, brush.size * Math.max(0.05, share('size'))),
    angle: brush.angle + turn,
    roundness: brush.roundness / 100,
    textureDepth: brush.textureDepth / 100,
    color,
    flowMul: share('flow'),
    opacityMul: share('opacity'),
    scatter: brush.scatter * share('scatter'),
  }
}

function paint(layer: LayerPixels, { brush, color, seed }: StrokeOrder, tell: Told): Stroke {
  const state = startStroke(seed)
  const settings: BrushSettings = { ...brush, color, eraser: false }
  const blend = brushBlendFunction(brush.blendMode)
  // A second tip may reach further than the first, and what falls outside the box is lost. Size 30
  // with scatter 50 gives 60.
  const reach = brush.dualBrush.enabled ? brush.dualBrush.size * (1 + brush.dualBrush.scatter / 50) : 0
  const placer = createDabPlacer((point, direction) => {
    const dab = dabOf(brush, color, point, direction, state)
    // The press moves to either side of the path: scatter 100, size 20 and a draw of 0.75 give 5
    // pixels. Without scatter no draw is taken.
    const far = dab.scatter > 0 ? ((state.random() - 0.5) * dab.scatter * dab.size) / 100 : 0
    const across = ((direction + 90) * Math.PI) / 180
    const at = { x: point.x + Math.cos(across) * far, y: point.y + Math.sin(across) * far }
    // The texture is that of the ground: it stays in its place while the tip moves over it.
    state.texturePhaseX = Math.floor(at.x) & 255
    // Keeping the low eight bits wraps the place into 0 to 255, also above the layer: -1 becomes
    // 255.
    state.texturePhaseY = Math.floor(at.y) & 255
    change(layer, square(at, Math.max(dab.size, reach)), tell, (pixels, corner) => {
      pixels.blend = blend
      stampBrushDab(pixels, at.x - corner.x, at.y - corner.y, settings, dab, brush, state, brush.shape)
    })
    return (dab.size * brush.spacing) / 100
  })
  return { move: placer.add, end: placer.end }
}

function erase(layer: LayerPixels, { brush, color, seed }: StrokeOrder, tell: Told): Stroke {
  const state = startStroke(seed)
  const placer = createDabPlacer((point, direction) => {
    const { size, flowMul, opacityMul } = dabOf(brush, color, point, direction, state)
    change(layer, square(point, size), tell, (pixels, corner) => {
      const [x, y] = [point.x - corner.x, point.y - corner.y]
      // Quarter steps matter only to small tips.
      eraseDab(pixels, x, y, size, brush.hardness, brush.opacity, brush.flow, flowMul * opacityMul, size < 12)
    })
    // Capped at a quarter of the size, so that presses overlap even with a wide spacing: size 40
    // and spacing 100 give 10.
    return (size * Math.min(25, brush.spacing)) / 100
  })
  return { move: placer.add, end: placer.end }
}

/** The layer as it was before the stroke, unless something else is copied: what is copied never copies itself. */
const sourceBefore = (layer: LayerPixels, box: Box, seen?: ReadSeen): { source: PixelSource; corner: Point } => {
  if (seen) return { source: seen(box), corner: box }
  // The copied place may lie wholly off the layer. A buffer of one pixel at 0, 0 then stands in,
  // so the stamp needs no case for it.
  const within = layer.within(box)
  return within
    ? { source: layer.read(within, true), corner: within }
    : { source: new PixelBuffer(1, 1), corner: { x: 0, y: 0 } }
}

/** One press of the stamp: copies from beside the point, or from the best match near there. */
function clone(layer: LayerPixels, order: StrokeOrder, tell: Told, seen?: ReadSeen): Stroke {
  const { brush, offset, isMatching, seed, color } = order
  const state = startStroke(seed)
  const size = tipSize(brush.size)
  const tip = roundBrushTip(size, brush.hardness)
  function cloneStampStep(x: number, y: number, multiplier: number): void {
    if (!offset) return
    const wanted = { x: x - offset.x, y: y - offset.y }
    // Matching needs room to search around the wanted place, so the part read is about five times
    // as wide.
    const { source, corner: from } = sourceBefore(layer, square(wanted, size * (isMatching ? 5 : 1) + 2), seen)
    // What lies around the tip says what goes with it.
    const near = isMatching ? layer.within(square({ x, y }, size * 2.4)) : undefined
    const alpha = (brush.flow / 100) * (brush.opacity / 100) * multiplier
    change(layer, square({ x, y }, size), tell, (pixels, corner) => {
      const to = { x: x - corner.x, y: y - corner.y }
      const nominal = { x: wanted.x - from.x, y: wanted.y - from.y }
      const place = near
        ? findCloneSource(source, seen?.(near) ?? layer.read(near), { x: x - near.x, y: y - near.y }, nominal, size)
        : nominal
      cloneDab(pixels, source, to, place, tip, size, alpha)
    })
  }
  const placer = createDabPlacer((point, direction) => {
    const { flowMul, opacityMul } = dabOf(brush, color, point, direction, state)
    cloneStampStep(point.x, point.y, flowMul * opacityMul)
    return size * (isMatching ? 0.4 : 0.15)
  })
  return { move: placer.add, end: placer.end }
}

function liquify(layer: LayerPixels, { brush, liquify: how }: StrokeOrder, tell: Told): Stroke {
  // Without an earlier point the first press has no movement to push along, so it gets 0, 0.
  let last: StrokePoint | undefined
  const { size, hardness } = brush
  const settings = { liquifyMode: how?.mode, strength: how?.strength, size, hardness }
  const placer = createDabPlacer((point) => {
    const [dx, dy] = last ? [point.x - last.x, point.y - last.y] : [0, 0]
    last = point
    change(layer, square(point, size + 4), tell, (pixels, corner) =>
      liquifyStep(pixels, point.x - corner.x, point.y - corner.y, dx, dy, settings, point.pressure),
    )
    return Math.max(1, size / 12)
  })
  return { move: placer.add, end: placer.end }
}

function laidOver(ground: PixelBuffer, { data }: PixelBuffer): PixelBuffer {
  for (let at = 0; at < data.length; at += 4) {
    // Places follow from the width of the ground, so both buffers must be equally large. In a
    // width of 5, pixel 13 lands at column 3, row 2. The ground itself is changed.
    const x = (at / 4) % ground.width
    ground.blendPixel(
      x,
      (at / 4 - x) / ground.width,
      data[at] ?? 0,
      data[at + 1] ?? 0,
      data[at + 2] ?? 0,
      data[at + 3] ?? 0,
    )
  }
  return ground
}

/** Heals pixels of a layer by what is seen through it, where that is given. Nothing else of the ground gets onto the layer. */
export function healWith(ground: PixelBuffer | undefined, pixels: PixelBuffer, mask: Uint8Array, size: number): void {
  const whole = ground ? laidOver(ground, pixels) : pixels
  healRegion(whole, mask, size)
  if (whole === pixels) return
  for (let at = 0; at < mask.length; at++)
    if (mask[at]) pixels.data.set(whole.data.subarray(at * 4, at * 4 + 4), at * 4)
}

/** Notes where the brush was, and heals all of it at the end. */
function heal(layer: LayerPixels, { brush }: StrokeOrder, tell: Told): Stroke {
  const { size } = brush
  const points: Point[] = []
  const placer = createDabPlacer((point) => {
    points.push(point)
    return Math.max(1, size / 6)
  })
  return {
    move: placer.add,
    end(seen) {
      // Comes before the box is measured, so that points the placer still hands over now are
      // counted.
      placer.end()
      const around = healReach(size)
      const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)]
      const [left, top] = [Math.min(...xs) - around, Math.min(...ys) - around]
      // The margin takes in surroundings for the healing. Points at x 10 and 50 with a reach of 20
      // give a left of -10 and a width of 80.
      const box = { x: left, y: top, width: Math.max(...xs) + around - left, height: Math.max(...ys) + around - top }
      change(layer, box, tell, (pixels, corner) => {
        const mask = new Uint8Array(pixels.width * pixels.height)
        const radius = Math.max(1, size / 2)
        for (const { x, y } of points)
          for (let row = Math.max(0, Math.floor(y - corner.y - radius)); row <= y - corner.y + radius; row++) {
            if (row >= pixels.height) break
            // Half the width of the circle in this row: radius 5, three rows from the middle,
            // gives 4. The first row is rounded down and can lie just outside the circle, where
            // the root would fail without the 0.
            const half = Math.sqrt(Math.max(0, radius ** 2 - (row - y + corner.y) ** 2))
            const from = Math.max(0, Math.round(x - corner.x - half))
            const to = Math.min(pixels.width, Math.round(x - corner.x + half))
            // A circle left of the part ends below 0. In row 0, fill would count that end from the
            // back of the mask and mark nearly all of it.
            if (to > from) mask.fill(255, row * pixels.width + from, row * pixels.width + to)
          }
        // What is seen is asked for the cut part, so that it matches the pixels that are laid over
        // it.
        healWith(seen?.(corner), pixels, mask, Math.max(4, Math.round(size)))
      })
    },
  }
}

const tools = { brush: paint, eraser: erase, 'clone-stamp': clone, liquify, healing: heal }

export const beginStroke = (layer: LayerPixels, order: StrokeOrder, tell: Told, seen?: ReadSeen): Stroke =>
  tools[order.tool](layer, order, tell, seen)
