/*
 * Records painting as steps that can be replayed on any 2D context, and measures meanwhile how far
 * it reaches. A group opens a frame of its own and, when it ends, becomes a single step of the
 * frame around it, so the steps form a tree under the outermost frame. The matrices of the groups
 * are multiplied together for measuring only; on replay each group applies just its own. Methods
 * use the frame that is open when they add their step, so each call has to be awaited before the
 * next.
 */
import type { TextLook } from '~/modules/exchange/services/pdf/painted'
import { asOnPage } from '~/shared/fonts/asOnPage'
import { type Box, boxAfter, identity, invert, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'
import { commandsToPathString, type PathData } from '~/shared/drawing/vectors/paths/pathCommands'
import { computePathBounds } from '~/shared/drawing/vectors/paths/pathBoxes'
import { openImage } from './openImage'
import { type Ink, isGradientInk, type Line, type Plain, type Surface } from './surface'

type Context = CanvasRenderingContext2D
type Step = (context: Context) => void

/**
 * Rounded to a tenth of a percent: a third becomes 33.3%.
 */
const percent = (share: number) => `${Math.round(share * 1000) / 10}%`
const cssOf = ({ color: { r, g, b }, cover }: Plain) => `rgb(${percent(r)} ${percent(g)} ${percent(b)} / ${cover})`
const pathOf = ({ commands }: PathData) => new Path2D(commandsToPathString(commands))
const apply = (context: Context, { a, b, c, d, e, f }: Matrix) => context.transform(a, b, c, d, e, f)

/**
 * The family is put in as it comes, so names with spaces have to bring their own quotes.
 */
const fontOf = ({ family, weight, isItalic, size }: TextLook) =>
  `${isItalic ? 'italic ' : ''}${weight} ${size}px ${family}`

/** Draws on a layer of its own, which then comes onto the canvas as one. */
function onLayer(context: Context, draw: Step, finish: (layer: HTMLCanvasElement) => void): void {
  // As many pixels as the canvas and the same transform, so the layer lands on it pixel for pixel.
  const { width, height } = context.canvas
  const layer = Object.assign(document.createElement('canvas'), { width, height })
  const inner = layer.getContext('2d')
  if (!inner) return
  inner.setTransform(context.getTransform())
  asOnPage(layer, () => draw(inner))
  context.save()
  // The layer already has the transform in it; drawn with it again, it would be moved and scaled
  // twice. The clip of the context stays in force.
  context.resetTransform()
  finish(layer)
  context.restore()
}

/** What is drawn in black gets its colours: one, or those of a gradient, which counts from the page. */
function withInk(context: Context, ink: Ink, draw: Step): void {
  if (!isGradientInk(ink)) {
    context.fillStyle = context.strokeStyle = cssOf(ink)
    return draw(context)
  }
  const paint: Step = (inner) => {
    inner.fillStyle = inner.strokeStyle = '#000'
    draw(inner)
    // From here on colour lands only where something black was drawn, and as strongly as it was,
    // so soft edges stay soft. This needs a layer: on the canvas itself it would wipe out what was
    // painted before.
    inner.globalCompositeOperation = 'source-in'
    // A linear gradient has two points; a radial one has two circles, each as x, y and radius.
    const [first, second, third, ...others] = ink.points
    const gradient =
      ink.kind === 'linear'
        ? inner.createLinearGradient(first, second, third, others[0] ?? 0)
        : inner.createRadialGradient(first, second, third, others[0] ?? 0, others[1] ?? 0, others[2] ?? 0)
    for (const stop of ink.stops) gradient.addColorStop(stop.offset, cssOf(stop))
    inner.fillStyle = gradient
    // Only after the drawing, so that the matrix moves the gradient and not the shape.
    apply(inner, ink.matrix)
    // All of the canvas, wherever the gradient has led.
    const all = boxAfter(invert(inner.getTransform()), inner.canvas.width, inner.canvas.height)
    inner.fillRect(all.x, all.y, all.width, all.height)
  }
  return onLayer(context, paint, (layer) => context.drawImage(layer, 0, 0))
}

/**
 * Sets every property of the line, because the context may still hold those of an earlier one. The
 * miter limit of 4 differs from the canvas default of 10 and has to match the one used for
 * measuring shapes.
 */
function stroke(context: Context, path: Path2D, { ink, width, cap, join, miter, dash, dashOffset }: Line): void {
  withInk(context, ink, (inner) => {
    Object.assign(inner, { lineWidth: width, lineCap: cap ?? 'butt', lineJoin: join ?? 'miter' })
    Object.assign(inner, { miterLimit: miter ?? 4, lineDashOffset: dashOffset ?? 0 })
    inner.setLineDash(dash ?? [])
    inner.stroke(path)
  })
}

export type Recording = {
  /** Around all that was drawn; nothing where that is nothing. */
  bounds: () => Box | undefined
  /** Draws it again, at any size. */
  draw: Step
}

/**
 * The matrix leads from inside the group to the whole drawing, and the clip is a box in the whole
 * drawing; both serve measuring. The steps count from inside the group.
 */
type Frame = { matrix: Matrix; clip?: Box; steps: Step[] }

/**
 * The overlap of two boxes, where a missing second one sets no limit. Boxes that do not meet give
 * a size of 0 and never a negative one: from 0 to 10 and from 20 to 30 gives x 20, width 0.
 */
const both = (first: Box, second: Box | undefined): Box => {
  if (!second) return first
  const [x, y] = [Math.max(first.x, second.x), Math.max(first.y, second.y)]
  const right = Math.min(first.x + first.width, second.x + second.width)
  const bottom = Math.min(first.y + first.height, second.y + second.height)
  return { x, y, width: Math.max(0, right - x), height: Math.max(0, bottom - y) }
}

/** Keeps what is drawn on it, to be drawn on a canvas again and again, each time as sharp as it is looked at. */
export function createCanvasSurface(): { surface: Surface; recording: Recording } {
  let frame: Frame = { matrix: identity, steps: [] }
  // The frame changes with each group, so the outermost one is kept here for replaying.
  const root = frame
  const edges = { left: Infinity, top: Infinity, right: -Infinity, bottom: -Infinity }
  // Each file is opened once, and one that cannot be opened is remembered as undefined.
  const pictures = new Map<Blob, Promise<HTMLImageElement | undefined>>()

  function reach(box: Box, matrix: Matrix = identity): void {
    // Only width and height go into boxAfter, so the corner of the box travels as a shift in the
    // matrix. Cutting by the clip keeps hidden parts from widening the bounds.
    const seen = both(boxAfter(multiply(multiply(frame.matrix, matrix), moved(box)), box.width, box.height), frame.clip)
    // A box that is flat in one direction still counts, as a straight line has no height of its
    // own.
    if (!(seen.width > 0 || seen.height > 0)) return
    edges.left = Math.min(edges.left, seen.x)
    edges.top = Math.min(edges.top, seen.y)
    edges.right = Math.max(edges.right, seen.x + seen.width)
    edges.bottom = Math.max(edges.bottom, seen.y + seen.height)
  }
  const moved = ({ x, y }: Box): Matrix => ({ ...identity, e: x, f: y })
  const add = (step: Step) => frame.steps.push(step)

  const surface: Surface = {
    async group({ matrix = identity, clips = [], opacity = 1, blend = 'normal' }, draw) {
      const outer = frame
      const inside = multiply(outer.matrix, matrix)
      const cuts = clips.map((clip) => ({ path: pathOf(clip), rule: clip.fillRule, box: computePathBounds(clip) }))
      // Uses the boxes around the clip paths and not the paths themselves, so the bounds may come
      // out too large but not too small.
      const clip = cuts.reduce<Box | undefined>(
        (before, { box }) => both(boxAfter(multiply(inside, moved(box)), box.width, box.height), before),
        outer.clip,
      )
      frame = { matrix: inside, clip, steps: [] }
      // Held on to, because the frame is put back before the steps are used.
      const { steps } = frame
      try {
        await draw()
      } finally {
        // Also after a failure, or later steps would land in a group that has ended.
        frame = outer
      }
      if (steps.length === 0) return
      const inner: Step = (context) => {
        context.save()
        if (matrix !== identity) apply(context, matrix)
        // The paths count from inside the group, so its matrix has to be applied first.
        for (const { path, rule } of cuts) context.clip(path, rule)
        for (const step of steps) step(context)
        context.restore()
      }
      // Such a group has to be mixed in as a whole: two overlapping shapes at half opacity would
      // otherwise show through each other.
      const isOne = opacity < 1 || blend !== 'normal'
      const mixing = blend === 'normal' ? 'source-over' : (blend as GlobalCompositeOperation)
      add((context) => {
        if (!isOne) return inner(context)
        return onLayer(context, inner, (layer) => {
          Object.assign(context, { globalAlpha: opacity, globalCompositeOperation: mixing })
          context.drawImage(layer, 0, 0)
        })
      })
    },
    shape({ matrix = identity, fill, line, ...data }) {
      if (data.commands.length === 0) return
      const path = pathOf(data)
      const box = computePathBounds(data)
      // A pointed corner reaches as far as its limit allows.
      const edge = line ? (line.width / 2) * (line.join === 'miter' || !line.join ? (line.miter ?? 4) : 1) : 0
      const around = { x: box.x - edge, y: box.y - edge, width: box.width + 2 * edge, height: box.height + 2 * edge }
      if (fill || line) reach(around, matrix)
      add((context) => {
        context.save()
        if (matrix !== identity) apply(context, matrix)
        // The fill comes first, so the inner half of the line stays visible.
        if (fill) withInk(context, fill, (inner) => inner.fill(path, data.fillRule))
        if (line) stroke(context, path, line)
        context.restore()
      })
    },
    async picture(file, box, matrix = identity) {
      const opening = pictures.get(file) ?? openImage(file).catch(() => undefined)
      pictures.set(file, opening)
      const image = await opening
      // A picture that cannot be opened leaves no step and does not widen the bounds.
      if (!image) return
      reach(box, matrix)
      add((context) => {
        context.save()
        if (matrix !== identity) apply(context, matrix)
        context.imageSmoothingQuality = 'high'
        context.drawImage(image, box.x, box.y, box.width, box.height)
        context.restore()
      })
    },
    async word({ text, x, baseline, width, look, ink, spacing = 0, outline, isUnseen, matrix = identity }) {
      if (isUnseen || !text.trim()) return
      // At size 20, the room counted begins 5 to the left and 24 above the baseline, and ends 5 to
      // the right and 10 below it.
      const { size } = look
      // Letters may lean out of their room and reach below their line.
      reach({ x: x - size / 4, y: baseline - size * 1.2, width: width + size / 2, height: size * 1.7 }, matrix)
      const font = fontOf(look)
      add((context) => {
        context.save()
        if (matrix !== identity) apply(context, matrix)
        withInk(context, ink, (inner) => {
          // Set in here and not before withInk, because a gradient draws on a layer whose context
          // knows nothing of the font.
          Object.assign(inner, { font, letterSpacing: `${spacing}px`, textBaseline: 'alphabetic' })
          inner.fillText(text, x, baseline)
        })
        if (outline) {
          withInk(context, outline.ink, (inner) => {
            Object.assign(inner, { font, letterSpacing: `${spacing}px`, lineWidth: outline.width, miterLimit: 4 })
            inner.strokeText(text, x, baseline)
          })
        }
        context.restore()
      })
    },
    link: () => undefined,
  }
  return {
    surface,
    recording: {
      bounds() {
        const { left, top, right, bottom } = edges
        // With nothing drawn the edges are still infinite and the wrong way round, so the
        // comparison fails and there are no bounds.
        return left < right && top < bottom ? { x: left, y: top, width: right - left, height: bottom - top } : undefined
      },
      // The size comes from the transform the caller has set. Layers take it over, so gradients
      // and faded groups are drawn anew at that size too.
      draw(context) {
        asOnPage(context.canvas, () => {
          for (const step of root.steps) step(context)
        })
      },
    },
  }
}
