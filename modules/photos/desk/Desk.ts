/*
 * Carries out orders on the selection and on the pixels of one layer, and tells back pictures of
 * what changed. Selection orders are dealt with in take, while the rest go on to work, which needs
 * a layer opened beforehand. Strokes change the layer directly, and the layer remembers its
 * earlier pixels until the stroke is over. Meanwhile note gathers the changed area and show sends
 * it as shrunk patches. At the end finish mixes the result with the selection and packs the
 * touched tiles as pictures.
 */
import { selectionMaskToLayerMask } from '~/modules/photos/retouching/healRegion'
import type { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import { fillMaskHoles } from '~/modules/photos/selections/cleanMask'
import { applySoftMaskDecontaminated } from '~/modules/photos/selections/maskRefinement'
import { refineSelectionEdge } from '~/modules/photos/selections/refineEdge'
import type { Box } from '~/shared/drawing/vectors/geometry'
import type { DeskAnswer, DeskNews, DeskOrder, LayerOrder, Placing, SeenPart, ShownPicture } from './deskOrders'
import { LayerPixels } from './LayerPixels'
import { eachSelectedRow, isStraight, mixSelected } from './mixSelected'
import { SeenPixels } from './SeenPixels'
import { SelectionLine } from './SelectionLine'
import { Selections } from './Selections'
import { shrinkPixels, shrunkBox } from './shrinkPixels'
import { beginStroke, healWith, type ReadSeen, type Stroke } from './Strokes'

type Tell = (news: DeskNews, transfer?: Transferable[]) => void

/** Pieces larger than this are shown in several parts. */
const mostShown = 1024

/**
 * The smallest box that holds both, with the gap between them: from 0 with a width of 10 and from
 * 20 with a width of 5 make one from 0 with a width of 25.
 */
const around = (one: Box | undefined, other: Box): Box => {
  if (!one) return other
  const [x, y] = [Math.min(one.x, other.x), Math.min(one.y, other.y)]
  const right = Math.max(one.x + one.width, other.x + other.width)
  const bottom = Math.max(one.y + one.height, other.y + other.height)
  return { x, y, width: right - x, height: bottom - y }
}

const packed = async ({ data, width, height }: { data: Uint8ClampedArray; width: number; height: number }) => {
  const canvas = new OffscreenCanvas(width, height)
  canvas.getContext('2d')?.putImageData(new ImageData(new Uint8ClampedArray(data), width, height), 0, 0)
  return canvas.convertToBlob({ type: 'image/png' })
}

/** Where pixels are worked on: the selection of the open photo, and the layer in hand. */
export class Desk {
  private readonly selections = new Selections()
  private readonly tell: Tell
  private layer: LayerPixels | undefined
  /**
   * A matrix from layer to photo: the layer's point (u, v) lies at (a * u + c * v + e, b * u + d *
   * v + f). It starts as no change at all.
   */
  private placing: Placing = [1, 0, 0, 1, 0, 0]
  private stroke: Stroke | undefined
  /** What the stamp copies, if not the layer itself. */
  private copied: SeenPixels | undefined
  /**
   * Size and place of the small picture that patches are made for. Until an order brings one, show
   * sends nothing.
   */
  private shown: ShownPicture | undefined
  /**
   * Counts in pixels of the layer and grows with each note, until show takes it.
   */
  private changed: Box | undefined
  private showing: ReturnType<typeof setTimeout> | undefined
  private line: SelectionLine | undefined
  /** Numbers of an earlier worker never come back. */
  private batch = Date.now()
  /** Nothing outside of the selection has been changed. */
  private isWithinSelection = false

  constructor(tell: Tell) {
    this.tell = tell
  }

  async take(order: DeskOrder): Promise<DeskAnswer> {
    const { selections } = this
    switch (order.kind) {
      case 'photo':
        selections.open(order.width, order.height)
        this.line?.trace(selections.now)
        return {}
      case 'seen':
        selections.look(order)
        return {}
      case 'select': {
        const selection = selections.select(order.order)
        this.line?.trace(selections.now)
        return { selection }
      }
      case 'choose': {
        const selection = selections.choose(order.id)
        this.line?.trace(selections.now)
        return { selection }
      }
      case 'refine':
        return this.refine(order)
      case 'mask':
        // The layer's pixels settle a coarse edge before the mask is packed, so the mask carries
        // the sharpened one.
        if (order.isForLayer) this.sharpen()
        return { mask: await this.packMask(order.isFilled) }
      case 'copied':
        this.copied?.close()
        this.copied = new SeenPixels(order.seen)
        return {}
      case 'line':
        // The old line has timers running, which would go on drawing if it were not closed before
        // it is replaced.
        this.line?.close()
        this.line = new SelectionLine(order.canvas, order.isStill)
        return {}
      case 'view':
        this.line?.setView(order, selections.now)
        return {}
      default:
        return this.work(order)
    }
  }

  /** Where a layer lies on the photo pixel by pixel, its own pixels say where the edge of the selection is. */
  private sharpen(): void {
    const read = this.pixelsBelow()
    if (read) this.selections.sharpen(read)
  }

  private pixelsBelow(): ((part: Box) => PixelBuffer) | undefined {
    const { layer, placing } = this
    const [, , , , x, y] = placing
    if (!layer || !isStraight(placing)) return undefined
    // Takes a box of the photo and moves it onto the layer: with a shift of 100 and 50, the
    // photo's place 120, 60 is read at 20, 10.
    return (part) => layer.read({ ...part, x: part.x - x, y: part.y - y })
  }

  private refine({ settings, isForLayer, shown }: Extract<DeskOrder, { kind: 'refine' }>): DeskAnswer {
    const { selections } = this
    // A preview leaves the selection as it is. Without one the refined selection is kept under a
    // number of its own.
    if (shown) return { preview: selections.showRefined(settings, shown) }
    if (isForLayer) this.sharpen()
    // Where the layer cannot be read pixel by pixel, what is seen of the photo takes its place.
    const read = (isForLayer && this.pixelsBelow()) || ((part) => selections.readSeen(part))
    const selection = selections.keep(refineSelectionEdge(selections.now, read, settings))
    this.line?.trace(selections.now)
    return { selection }
  }

  private async work(
    order: Extract<DeskOrder, { kind: 'layer' | 'begin' | 'move' | 'end' | 'cancel' | 'clear' | 'heal' | 'cut' }>,
  ): Promise<DeskAnswer> {
    if (order.kind === 'layer') {
      this.open(order.layer)
      return {}
    }
    const { layer } = this
    // Pixel orders that come before a layer was opened are answered with nothing and change
    // nothing.
    if (!layer) return {}
    // The edge is read from the layer's own pixels, so this must come before the order changes
    // them.
    if (order.kind === 'begin' || order.kind === 'clear' || order.kind === 'cut') this.sharpen()
    switch (order.kind) {
      case 'begin':
        this.shown = order.shown
        // Forgets what was saved for an earlier stroke, so that "before" means the state at this
        // very moment.
        layer.startStroke()
        this.isWithinSelection = false
        this.stroke = beginStroke(
          layer,
          order.stroke,
          this.note,
          this.readerOf(order.stroke.isFromElsewhere && this.copied),
        )
        return {}
      case 'move':
        for (const point of order.points) this.stroke?.move(point)
        return {}
      case 'end':
        // The end of a stroke may still write, and finish packs just the tiles touched by then, so
        // it has to come second.
        this.endStroke(order.seen)
        return this.finish(layer)
      case 'cancel':
        this.stroke = undefined
        // Puts the saved pixels back tile by tile. These tiles are saved already, so write does
        // not save them again, and startStroke may drop them only after this loop.
        for (const key of layer.touched) {
          const box = layer.boxOf(key)
          layer.write(box, layer.read(box, true))
          this.note(box)
        }
        this.show()
        layer.startStroke()
        return {}
      case 'cut':
        return { mask: await this.packCut(layer) }
      default:
        // Clearing and healing are strokes of a single step: they begin, write and finish within
        // one order.
        this.shown = order.shown
        layer.startStroke()
        // What is cleared goes by the selection from the start.
        this.isWithinSelection = order.kind === 'clear'
        if (order.kind === 'clear') this.clear(layer)
        else this.heal(layer, order.seen)
        return this.finish(layer)
    }
  }

  private readerOf(seen: SeenPixels | false | undefined): ReadSeen | undefined {
    const { placing } = this
    // The reader holds on to the placing of this moment; a layer order that comes later does not
    // move it.
    return seen ? (box) => seen.read(box, placing) : undefined
  }

  private endStroke(part: SeenPart | undefined): void {
    const seen = part && new SeenPixels(part)
    // The seen part is read through this reader, so it is closed only after the stroke has ended.
    this.stroke?.end(this.readerOf(seen))
    this.stroke = undefined
    seen?.close()
  }

  private open({ width, height, base, tiles, placing }: LayerOrder): void {
    // An order without a base keeps the layer in hand, with its size and its unpacked tiles, and
    // brings just a new placing and the tiles it lists.
    if (base || !this.layer) {
      this.layer?.close()
      this.layer = new LayerPixels(width, height, base)
    }
    this.placing = placing
    for (const { key, image } of tiles) this.layer.setTile(key, image)
  }

  /** Changes are shown together, once the pointer's last places have all been worked through. */
  private note = (box: Box): void => {
    this.changed = around(this.changed, box)
    // While a timer is waiting, further boxes only widen the changed one. As show resets the
    // timer, the next note after it starts another.
    this.showing ??= setTimeout(() => this.show(), 0)
  }

  private show(): void {
    // Besides the timer, cancel and finish call this directly; the waiting timer is dropped so
    // that it does not run for nothing.
    clearTimeout(this.showing)
    this.showing = undefined
    const { layer, changed, shown } = this
    this.changed = undefined
    if (!layer || !changed || !shown) return
    // An area 2500 wide goes out in widths of 1024, 1024 and 452.
    for (let y = changed.y; y < changed.y + changed.height; y += mostShown)
      for (let x = changed.x; x < changed.x + changed.width; x += mostShown) {
        const width = Math.min(mostShown, changed.x + changed.width - x)
        const height = Math.min(mostShown, changed.y + changed.height - y)
        this.showPart(layer, { x, y, width, height }, shown)
      }
  }

  private showPart(layer: LayerPixels, part: Box, shown: ShownPicture): void {
    // A layer 4000 wide that is shown 1000 wide has a scale of 0.25. A part from 40 with a width
    // of 20 in the small picture is then read from 160 to 240 in the layer.
    const [scaleX, scaleY] = [shown.width / layer.width, shown.height / layer.height]
    const to = shrunkBox(part, scaleX, scaleY)
    // Whole pixels of the small picture take their colours from a little more than the part.
    const from = layer.within({
      x: to.x / scaleX,
      y: to.y / scaleY,
      width: to.width / scaleX,
      height: to.height / scaleY,
    })
    if (!from) return
    const pixels = layer.read(from)
    const { now } = this.selections
    // This mixes in a copy, so the layer keeps the bare stroke while it is being drawn; finish
    // does the mixing in the tiles.
    if (this.mustMix()) mixSelected(pixels, layer.read(from, true), now, this.placing, from)
    const data = shrinkPixels(pixels, from, to, scaleX, scaleY)
    const { width, height } = to
    // A patch is placed from the corner of the shown picture. Its buffer is handed over, not
    // copied, so the data cannot be used here afterwards.
    this.tell({ kind: 'patch', x: to.x - shown.x, y: to.y - shown.y, width, height, data }, [data.buffer])
  }

  /**
   * Clearing has already weighed its change by the strength of the selection. Mixing it once more
   * would count that strength twice and leave soft edges too opaque.
   */
  private mustMix = () => this.selections.now.hasSelection && !this.isWithinSelection

  /** What the stroke has changed counts from now on, and is packed while the person goes on. */
  private finish(layer: LayerPixels): DeskAnswer {
    const keys = layer.touched
    const { now } = this.selections
    // The same number goes into the answer and into the packed tiles that follow, which ties the
    // two together.
    const batch = ++this.batch
    const parts = keys.map((key) => {
      const box = layer.boxOf(key)
      const pixels = layer.read(box)
      if (this.mustMix()) {
        mixSelected(pixels, layer.read(box, true), now, this.placing, box)
        layer.write(box, pixels)
      }
      return { key, pixels }
    })
    this.show()
    // The mixing above still reads the earlier pixels, so they are dropped only here.
    layer.startStroke()
    // The answer does not wait for the packing. Each part is a copy read from the layer, so a
    // stroke that starts meanwhile cannot change what is packed.
    void (async () => {
      for (const { key, pixels } of parts) this.tell({ kind: 'packed', batch, key, packed: await packed(pixels) })
    })()
    return { touched: { batch, keys } }
  }

  /** The part of the layer in which something may be selected. */
  private selectedPart(layer: LayerPixels): Box | undefined {
    const { bounds } = this.selections.now
    // Turns the placing round to get from photo to layer. If size is 0 the layer is squeezed flat
    // and there is no way back. With a placing of [2, 0, 0, 2, 100, 50], the photo's place 140, 70
    // becomes (2 * 40) / 4 = 20 and (2 * 20) / 4 = 10.
    const [a, b, c, d, e, f] = this.placing
    const size = a * d - b * c
    if (!bounds || !size) return undefined
    // The corners are boxes without size, so that around can join them. All four are needed, since
    // a turned layer may have its outermost point at any of them.
    const corners = [0, 1].flatMap((across) =>
      [0, 1].map((down) => {
        const [x, y] = [bounds.x + across * bounds.width - e, bounds.y + down * bounds.height - f]
        return { x: (d * x - c * y) / size, y: (a * y - b * x) / size, width: 0, height: 0 }
      }),
    )
    // Rounds outwards to whole pixels and gives undefined where the selection misses the layer.
    return layer.within(corners.reduce<Box | undefined>(around, undefined) ?? { x: 0, y: 0, width: 0, height: 0 })
  }

  /** Tile by tile; those in which nothing is selected stay as they are. */
  private clear(layer: LayerPixels): void {
    const part = this.selectedPart(layer)
    if (!part) return
    for (const key of layer.keysIn(part)) {
      const box = layer.boxOf(key)
      // Stays undefined until a selected pixel turns up, so a tile without one is neither read nor
      // written, and does not count as touched.
      let pixels: PixelBuffer | undefined
      eachSelectedRow(this.selections.now, this.placing, box, box, (start, strengths) => {
        for (let column = 0; column < strengths.length; column++) {
          const strength = strengths[column] ?? 0
          if (strength === 0) continue
          pixels ??= layer.read(box)
          const at = start + column * 4 + 3
          // Only alpha goes down, the colours stay: an alpha of 200 under a strength of 51 becomes
          // 200 * 204 / 255 = 160.
          pixels.data[at] = ((pixels.data[at] ?? 0) * (255 - strength)) / 255
        }
      })
      if (!pixels) continue
      layer.write(box, pixels)
      this.note(box)
    }
  }

  private heal(layer: LayerPixels, part: SeenPart | undefined): void {
    const { bounds } = this.selections.now
    const own = this.selectedPart(layer)
    if (!own || !bounds) return
    // Healing gets surroundings as wide as the longer side: a selected part of 40 by 20 is read as
    // 120 by 100, less what falls off the layer.
    const margin = Math.max(own.width, own.height)
    const box = layer.within({
      x: own.x - margin,
      y: own.y - margin,
      width: own.width + 2 * margin,
      height: own.height + 2 * margin,
    })
    if (!box) return
    const [a, b, c, d, e, f] = this.placing
    const pixels = layer.read(box)
    const corner = { x: a * box.x + c * box.y + e, y: b * box.x + d * box.y + f }
    const rect = { ...corner, width: a * box.width, height: d * box.height }
    // Half of the shorter side, but no less than 12: a part of 100 by 60 gives 30, one of 40 by 20
    // gives 12.
    const size = Math.max(12, Math.round(Math.min(own.width, own.height) / 2))
    const seen = part && new SeenPixels(part)
    // What is seen is read for the very box that pixels covers, so the two lie on each other pixel
    // by pixel.
    const heal = healWith.bind(undefined, seen?.read(box, this.placing))
    selectionMaskToLayerMask(pixels, this.selections.now, rect, heal, size)
    seen?.close()
    layer.write(box, pixels)
    this.note(box)
  }

  /** What of the layer is selected, as a picture of its own. Its place counts in pixels of the layer. */
  private async packCut(layer: LayerPixels): Promise<DeskAnswer['mask']> {
    const box = this.selectedPart(layer)
    if (!box) return undefined
    const pixels = layer.read(box)
    const mask = new Uint8Array(box.width * box.height)
    // The rows start at a byte and the mask has one entry for four bytes: byte 400 is entry 100.
    // Rows that are not visited stay at 0.
    eachSelectedRow(this.selections.now, this.placing, box, pixels, (start, strengths) =>
      mask.set(strengths, start / 4),
    )
    // No rim of the old ground comes along.
    applySoftMaskDecontaminated(pixels, mask)
    return { packed: await packed(pixels), box }
  }

  private async packMask(isFilled = false): Promise<DeskAnswer['mask']> {
    const { mask, width, bounds: box } = this.selections.now
    if (!box) return undefined
    const part = new Uint8Array(box.width * box.height)
    for (let row = 0; row < box.height; row++) {
      // Picks the box out of the mask of the whole photo: at a width of 100, row 1 of a box at 5,
      // 2 starts at 3 * 100 + 5 = 305. Unlike in packCut, the box counts in pixels of the photo.
      const start = (box.y + row) * width + box.x
      part.set(mask.subarray(start, start + box.width), row * box.width)
    }
    // The limit for holes goes with the box: 200 by 100 pixels give 1000.
    if (isFilled) fillMaskHoles(part, box.width, box.height, part.length / 20)
    // The picture is white throughout and carries the strength of the selection as its alpha.
    const data = new Uint8ClampedArray(part.length * 4).fill(255)
    for (let at = 0; at < part.length; at++) data[at * 4 + 3] = part[at] ?? 0
    return { packed: await packed({ data, width: box.width, height: box.height }), box }
  }
}
