/*
 * Makes, changes and remembers the selection of one photo, as a mask with one byte of strength for
 * each pixel. An order becomes a new mask in selected, and keep puts it in place and stores a
 * packed copy, which choose can bring back by its number. Colours and subjects are found in
 * pictures handed in through look, which may be smaller than the photo. For that reason the
 * coarseness of the edge is carried along until sharpen draws it anew.
 */
import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import {
  closeMaskGaps,
  dilateMask,
  fillMaskHoles,
  removeMaskSpecks,
  softenMaskEdge,
} from '~/modules/photos/selections/cleanMask'
import { keepLargeMaskIslands, smoothMaskBoundaries } from '~/modules/photos/selections/maskRefinement'
import {
  combineMaskValue,
  emptySelection,
  type PhotoSelection,
  selected,
  type SelectionMode,
  selectionOf,
  workingMask,
} from '~/modules/photos/selections/photoSelection'
import {
  featherSelection,
  growSelection,
  invertSelection,
  shrinkSelection,
  smoothSelection,
} from '~/modules/photos/selections/reshapeSelection'
import {
  colorsLike,
  colorsUnder,
  refineMask,
  type SeenDetail,
  selectAround,
  selectByColor,
  type SeenPixels,
  selectSubject,
  stretchMask,
} from '~/modules/photos/selections/selectByColor'
import { refineSelectionEdge, type RefineSettings } from '~/modules/photos/selections/refineEdge'
import { sharpenEdges } from '~/modules/photos/selections/sharpenEdges'
import {
  brushedMask,
  selectEllipse,
  selectFromLayerAlpha,
  selectLasso,
  selectRectangle,
} from '~/modules/photos/selections/selectShapes'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import type { Looked, ReshapeKind, SelectionMark, SelectOrder } from './deskOrders'
import { packMask, type PackedMask, unpackMask } from './packedMask'

/** Steps of undo go back to earlier selections: so many of them are kept. */
const mostKept = 60

export function pixelsOf(image: ImageBitmap): SeenPixels {
  const { width, height } = image
  const context = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true })
  if (!context) throw new Error('This browser draws no canvas')
  context.drawImage(image, 0, 0)
  // The image is used up here: a closed one has no pixels and a width of 0, so its size has to be
  // read before.
  image.close()
  return { data: context.getImageData(0, 0, width, height).data, width, height }
}

/** Where all of the photo is selected, its border is the edge: a ring of nothing around it says so. */
function withinRing(selection: PhotoSelection, work: (ringed: PhotoSelection) => PhotoSelection): PhotoSelection {
  const { mask, width, height } = selection
  // One pixel below the limit is enough to go without the ring.
  if (!mask.every((value) => value >= selected)) return work(selection)
  const wide = width + 2
  const ringed = new Uint8Array(wide * (height + 2))
  // Pairs the start of each row without and with the ring. At a width of 4 the ringed rows are 6
  // wide, so row 0 goes from 0 to 7 and row 1 from 4 to 13.
  const rows = Array.from({ length: height }, (_, row) => [row * width, (row + 1) * wide + 1] as const)
  for (const [from, to] of rows) ringed.set(mask.subarray(from, from + width), to)
  const done = work(selectionOf({ ...selection, width: wide, height: height + 2 }, ringed))
  const inner = new Uint8Array(mask.length)
  for (const [to, from] of rows) inner.set(done.mask.subarray(from, from + width), to)
  return selectionOf(selection, inner)
}

/**
 * Feathering and shrinking work from the edge inwards, so these two go through the ring, without
 * which a full selection would have no edge to start from.
 */
function reshape(selection: PhotoSelection, by: ReshapeKind, size: number): PhotoSelection {
  const { mask, width, height } = selection
  if (by === 'feather') return withinRing(selection, (ringed) => featherSelection(ringed, size))
  if (by === 'grow') return growSelection(selection, size)
  if (by === 'shrink') return withinRing(selection, (ringed) => shrinkSelection(ringed, size))
  if (by === 'smooth') return smoothSelection(selection, size)
  if (by === 'soften') return selectionOf(selection, softenMaskEdge(mask, width, height, size))
  // The cleaning steps change the mask they are given, so they get a copy and the present
  // selection stays whole. A size of 4 asks for 16 pixels with holes and 17 with specks.
  const cleaned = mask.slice()
  // People think of holes by their sides.
  if (by === 'fillHoles') fillMaskHoles(cleaned, width, height, size * size)
  else removeMaskSpecks(cleaned, width, height, size * size + 1)
  closeMaskGaps(cleaned, width, height)
  return selectionOf(selection, cleaned)
}

/** Where a point of the photo lies in what is seen of a part of it. */
function placeIn(seen: SeenPixels, { x, y, width, height }: Box, at: Point): Point {
  // Keeps the place inside the picture: of a photo 4000 wide that is seen 1000 wide, 2002 falls on
  // 500, and the far border at 4000 on 999, not on 1000.
  const within = (value: number, room: number) => Math.min(room - 1, Math.max(0, Math.floor(value)))
  return {
    x: within(((at.x - x) / width) * seen.width, seen.width),
    y: within(((at.y - y) / height) * seen.height, seen.height),
  }
}

/** Leaves the subject without what lies scattered around it. Its own edge stays as soft as it is. */
function dropIslands(mask: Uint8Array, { width, height }: { width: number; height: number }): void {
  // The large pieces are found in a copy and widened by 6. The mask itself is emptied only outside
  // of that, so faint pixels close to the subject keep their strength.
  const large = mask.slice()
  keepLargeMaskIslands(large, width, height)
  const near = dilateMask(large, width, height, 6)
  for (let at = 0; at < mask.length; at++) if ((near[at] ?? 0) < selected) mask[at] = 0
}

function cutPart({ data, width }: PixelBuffer, part: Box): PixelBuffer {
  const pixels = new PixelBuffer(part.width, part.height)
  for (let row = 0; row < part.height; row++) {
    const start = ((part.y + row) * width + part.x) * 4
    pixels.data.set(data.subarray(start, start + part.width * 4), row * part.width * 4)
  }
  return pixels
}

/** The selection of the open photo, and those before it. */
export class Selections {
  /**
   * A stand of one empty pixel until open gives it the size of the photo.
   */
  now: PhotoSelection = emptySelection(1, 1)
  /**
   * The whole photo as seen, next to which detail may hold a closer picture of one region.
   */
  private seen: SeenPixels | undefined
  private detail: SeenDetail | undefined
  /** How coarse its edge is, in pixels of the photo: it was made by what is seen on the stage. */
  private coarse = 0
  /**
   * A Map goes through its keys in the order they were added, which is how keep finds the oldest.
   */
  private readonly kept = new Map<number, PackedMask & { coarse: number }>()
  /**
   * Goes on counting when a new photo empties the store, so a number from before never names a
   * later selection.
   */
  private last = 0

  /** A photo of another size has another raster: what was selected is gone. */
  open(width: number, height: number): void {
    // A photo of the same size leaves the selection, its history and what was seen in place.
    if (this.now.width === width && this.now.height === height) return
    this.now = emptySelection(width, height)
    this.coarse = 0
    this.kept.clear()
    this.seen = this.detail = undefined
  }

  look({ image, detail }: Looked): void {
    // Without an image the earlier picture of the whole stays, while the detail is replaced in any
    // case, also by none.
    if (image) this.seen = pixelsOf(image)
    this.detail = detail && { seen: pixelsOf(detail.image), region: detail.region }
  }

  /** Back to an earlier one, or to none. */
  choose(id: number | undefined): SelectionMark | undefined {
    const { width, height } = this.now
    const packed = id === undefined ? undefined : this.kept.get(id)
    const mask = packed && unpackMask(packed)
    // A number that is no longer kept, or a mask of another length, ends in an empty selection
    // just as no number does.
    this.now = mask?.length === width * height ? selectionOf(this.now, mask) : emptySelection(width, height)
    this.coarse = packed?.coarse ?? 0
    const { bounds } = this.now
    return bounds && id !== undefined ? { id, bounds } : undefined
  }

  select(order: SelectOrder): SelectionMark | undefined {
    // This must come first: selected closes the images of the order, and the width of a cut-out is
    // needed here.
    const coarse = this.coarseAfter(order)
    return this.keep(this.selected(order), coarse)
  }

  /** Selects what was worked out elsewhere. */
  keep(next: PhotoSelection, coarse = 0): SelectionMark | undefined {
    this.coarse = coarse
    // A selection without a pixel would keep every tool from working.
    this.now = next.bounds ? next : emptySelection(next.width, next.height)
    if (!this.now.bounds) return undefined
    const id = ++this.last
    this.kept.set(id, { ...packMask(this.now.mask), coarse })
    // One is added at a time, so dropping one is enough to stay within the limit.
    const [oldest] = this.kept.keys()
    if (this.kept.size > mostKept && oldest !== undefined) this.kept.delete(oldest)
    return { id, bounds: this.now.bounds }
  }

  /** A part of the photo as it is seen, so many times as large. */
  readSeen(part: Box, scale = 1): PixelBuffer {
    const { now, seen, detail } = this
    // A part of 100 by 50 at a scale of 0.5 gives 50 by 25 pixels. They stay as the new buffer has
    // them if nothing has been seen yet.
    const pixels = new PixelBuffer(Math.round(part.width * scale), Math.round(part.height * scale))
    if (!seen) return pixels
    const whole = { x: 0, y: 0, width: now.width, height: now.height }
    // The closer picture is used only if the part lies wholly in its region; a part that sticks
    // out is read from the whole, so one result never mixes both.
    const { region } = detail ?? {}
    const isClose =
      region &&
      part.x >= region.x &&
      part.y >= region.y &&
      part.x + part.width <= region.x + region.width &&
      part.y + part.height <= region.y + region.height
    const [from, box] = isClose && detail ? [detail.seen, region] : [seen, whole]
    for (let y = 0, into = 0; y < pixels.height; y++)
      for (let x = 0; x < pixels.width; x++, into += 4) {
        // Goes back from the middle of each result pixel and takes the one pixel found there: at a
        // scale of 0.5, column 0 looks 1 pixel into the part.
        const at = placeIn(from, box, { x: part.x + (x + 0.5) / scale, y: part.y + (y + 0.5) / scale })
        const start = (at.y * from.width + at.x) * 4
        pixels.data.set(from.data.subarray(start, start + 4), into)
      }
    return pixels
  }

  /** How a part of the selection would be with another edge. */
  showRefined(settings: RefineSettings, { part, scale }: { part: Box; scale: number }): ImageBitmap {
    const { mask, width, height } = this.now
    const pixels = this.readSeen(part, scale)
    // The present mask is picked out at the size of the preview, so the refining works on few
    // pixels and the selection itself is not changed.
    const own = new Uint8Array(pixels.width * pixels.height)
    for (let y = 0, at = 0; y < pixels.height; y++) {
      const row = Math.min(height - 1, Math.floor(part.y + (y + 0.5) / scale)) * width
      for (let x = 0; x < pixels.width; x++, at++)
        own[at] = mask[row + Math.min(width - 1, Math.floor(part.x + (x + 0.5) / scale))] ?? 0
    }
    // Both lengths count in pixels of the photo and shrink with the preview: a radius of 8 at a
    // scale of 0.5 becomes 4.
    const small = { ...settings, radius: settings.radius * scale, feather: settings.feather * scale }
    const refined = refineSelectionEdge(
      selectionOf(emptySelection(pixels.width, pixels.height), own),
      (one) => cutPart(pixels, one),
      small,
    )
    const canvas = new OffscreenCanvas(pixels.width, pixels.height)
    const image = new ImageData(pixels.width, pixels.height)
    // The preview is black, with the refined strength as its alpha.
    for (let at = 0; at < own.length; at++) image.data[at * 4 + 3] = refined.mask[at] ?? 0
    canvas.getContext('2d')?.putImageData(image, 0, 0)
    return canvas.transferToImageBitmap()
  }

  /** Draws a coarse edge anew by the pixels of the photo, before anything is done to them. */
  sharpen(read: (part: Box) => PixelBuffer): void {
    if (this.coarse === 0) return
    this.now = selectionOf(this.now, sharpenEdges(this.now, this.coarse, read))
    // A second call then does nothing. The stored copy keeps its own coarseness, so a selection
    // brought back by choose can be sharpened again.
    this.coarse = 0
  }

  private coarseAfter(order: SelectOrder): number {
    const { now, seen, coarse } = this
    // These keep the coarse edge where it is, so it still waits to be sharpened.
    if (order.by === 'inverse' || order.by === 'fillHoles' || order.by === 'removeSpecks') return coarse
    if (order.by !== 'color' && order.by !== 'thing' && order.by !== 'subject') return 0
    const by = order.by === 'subject' && order.cutOut ? order.cutOut : seen
    // How many pixels of the photo the edge may be off: 4000 wide and seen 1000 wide gives 6 + 1 =
    // 7. A picture as wide as the photo gives 0, so nothing is left to sharpen.
    const own = by && by.width < now.width ? Math.ceil((1.5 * now.width) / by.width) + 1 : 0
    // Beside an edge that was drawn by hand colours decide nothing.
    return order.mode === 'new' || !now.bounds || coarse > 0 ? own : 0
  }

  private selected(order: SelectOrder): PhotoSelection {
    const { now } = this
    const { width, height } = now
    switch (order.by) {
      case 'all':
        return selectRectangle(now, { x: 0, y: 0, width, height })
      case 'inverse':
        return invertSelection(now)
      case 'rectangle':
        return this.shaped(order, (from, mode) => selectRectangle(from, order.box, mode))
      case 'ellipse': {
        const { x, y, width: wide, height: high } = order.box
        // The box becomes a middle and two radii. The feather is handed on as well, so an ellipse
        // does not go through shaped.
        const [rx, ry] = [wide / 2, high / 2]
        return selectEllipse(now, x + rx, y + ry, rx, ry, order.mode, order.feather)
      }
      case 'lasso':
        return this.shaped(order, (from, mode) => selectLasso(from, order.points, mode))
      case 'brush':
        return this.joined(brushedMask(order.points, order.radius, order.hardness, now), order.mode)
      case 'opacity': {
        const { data, width: wide, height: high } = pixelsOf(order.image)
        const { box, mode } = order
        const source = new PixelBuffer(wide, high, data)
        return selectFromLayerAlpha(now, source, box.x, box.y, box.width, box.height, 10, mode)
      }
      case 'color':
      case 'thing':
      case 'subject':
        return this.found(order)
      default:
        return reshape(now, order.by, order.size)
    }
  }

  /** A shape with a soft edge is made by itself before it is joined with what is selected. */
  private shaped(
    { mode, feather }: { mode: SelectionMode; feather: number },
    draw: (from: PhotoSelection, mode: SelectionMode) => PhotoSelection,
  ): PhotoSelection {
    // Feathering after the joining would also soften the edge of what was selected before.
    if (feather <= 0) return draw(this.now, mode)
    const { width, height } = this.now
    const own = draw(emptySelection(width, height), 'new')
    return this.joined(featherSelection(own, feather).mask, mode)
  }

  private joined(mask: Uint8Array, mode: SelectionMode): PhotoSelection {
    if (mode === 'new') return selectionOf(this.now, mask)
    const both = workingMask(this.now, mode)
    // Places without strength are skipped, so for them the result is whatever workingMask has put
    // there for this mode.
    for (let at = 0; at < mask.length; at++) if (mask[at]) combineMaskValue(both, at, mask[at] ?? 0, mode)
    return selectionOf(this.now, both)
  }

  /** By what is seen, in the size in which that was drawn. */
  private found(order: Extract<SelectOrder, { by: 'color' | 'thing' | 'subject' }>): PhotoSelection {
    const { now, seen, detail } = this
    if (order.by === 'subject' && order.cutOut) {
      // The alpha of the cut-out is taken as the strength, and stretched to the photo only after
      // scattered pieces are gone.
      const { data, ...size } = pixelsOf(order.cutOut)
      const mask = new Uint8Array(size.width * size.height).map((_, at) => data[at * 4 + 3] ?? 0)
      dropIslands(mask, size)
      return this.joined(stretchMask(mask, size, now), order.mode)
    }
    // With nothing seen there is nothing to go by, and the present selection is handed back as it
    // is.
    if (!seen) return now
    if (order.by === 'subject') {
      const mask = selectSubject(seen)
      // The limit for specks and holes goes with the size of the picture: 1000 by 800 pixels give
      // 400.
      const least = Math.round((seen.width * seen.height) / 2000)
      removeMaskSpecks(mask, seen.width, seen.height, least)
      fillMaskHoles(mask, seen.width, seen.height, least)
      dropIslands(mask, seen)
      smoothMaskBoundaries(mask, seen.width, seen.height, 1)
      return this.joined(stretchMask(mask, seen, now), order.mode)
    }
    const { at } = order
    const whole = { x: 0, y: 0, width: now.width, height: now.height }
    const place = placeIn(seen, whole, at)
    const scale = seen.width / now.width
    const { region } = detail ?? {}
    const isClose =
      region &&
      at.x >= region.x &&
      at.y >= region.y &&
      at.x < region.x + region.width &&
      at.y < region.y + region.height
    // The colours are taken from where they are seen best.
    const [best, near] = isClose && detail ? [detail.seen, placeIn(detail.seen, region, at)] : [seen, place]
    // The radius counts in pixels of the photo and is carried over to the chosen picture: 20
    // pixels, in a region 400 wide that is seen 800 wide, become 40.
    const same =
      order.by === 'color'
        ? colorsLike(best, near, order.tolerance)
        : colorsUnder(best, near, (order.radius * best.width) / (isClose ? region.width : now.width))
    // The area itself is sought in the whole picture, since it may reach beyond the region of the
    // detail.
    const found =
      order.by === 'color'
        ? selectByColor(seen, place, same, order.isContiguous)
        : selectAround(seen, place, order.radius * scale, same)
    const mask = stretchMask(found, seen, now)
    // One seen pixel covers several of the photo, 4 at a scale of 0.25. That number goes along
    // when the detail is used to improve the stretched mask in place.
    if (detail) refineMask(mask, now, detail, same, Math.ceil(1 / scale))
    return this.joined(mask, order.mode)
  }
}
