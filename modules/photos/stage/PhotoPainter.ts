import { Compositor, isRoughAtFirst } from '~/modules/photos/compositor/Compositor'
import { commonPixels, layerPaintBounds } from '~/modules/photos/compositor/layerPaintBounds'
import { layerScaler, type Scaling } from '~/modules/photos/compositor/scaleLayers'
import { recordFrame } from '~/modules/photos/metrics/metrics'
import { hasEffects } from '~/modules/photos/model/layerRows'
import { boxAround, findLayer, flattenLayers } from '~/modules/photos/model/layerTree'
import type { ShownPicture } from '~/modules/photos/desk/deskOrders'
import type { Painted } from '~/modules/photos/model/painted'
import type { PhotoContent, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { unpackPixels } from '~/modules/photos/pixels/pictureWork'
import { smallWidth } from '~/modules/photos/pixels/pixelFiles'
import { whenIdle } from '~/packages/core/whenIdle'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { drawTransparencyChecker } from './checker'
import { type Size, toPhoto, type View } from './view'

/** The photo as it is drawn just now: so much smaller, and of it the part that is in view. */
type Drawing = {
  scale: number
  region: Box
  isWhole: boolean
  compositor: Compositor
  scaled: (layers: PhotoLayer[]) => PhotoLayer[]
  shown: PhotoLayer[]
  /** How wide a layer may become before its picture looks coarse. */
  sharpUpTo: Map<string, number>
}

const pixelsOf = (boxes: Box[]) => boxes.reduce((sum, { width, height }) => sum + width * height, 0)

const mostPixels = 12_000_000
const mostUnpacked = 600_000_000
const cacheBytes = 200_000_000
/** So many new layers are drawn within one frame. */
const mostAtOnce = 8

type Hooks = {
  /** Called with each address whose picture could not be loaded, or could after all. */
  onPicture: (src: string, isThere: boolean) => void
  onDrawn: () => void
}

type Painting = {
  id: string
  drawing: Drawing
  context: CanvasRenderingContext2D
  shown: ShownPicture
  changed?: Box
  rest?: ReturnType<typeof setTimeout>
}

/** Between two strokes all other layers stay drawn for a while. */
const restAfter = 60_000

/** Keeps a picture of the open photo on the stage, as sharp as the view wants it. */
export class PhotoPainter {
  private readonly host: HTMLElement
  private readonly ground: HTMLCanvasElement
  private readonly hooks: Hooks
  private content: PhotoContent
  private view: View
  private room: Size = { width: 0, height: 0 }
  private drawing: Drawing | undefined
  private coming: Drawing | undefined
  private frame = 0
  private isGone = false
  private isChanged = false
  /** Whether layers are being moved, and must follow the pointer. */
  private isLive = false
  /** Where many layers are being drawn, a few at a time. */
  private busy: Drawing | undefined
  /** The layer that somebody paints on, and the part of the drawing that has changed since the last frame. */
  private painting: Painting | undefined

  constructor(host: HTMLElement, ground: HTMLCanvasElement, content: PhotoContent, view: View, hooks: Hooks) {
    this.host = host
    this.ground = ground
    this.content = content
    this.view = view
    this.hooks = hooks
  }

  setContent(content: PhotoContent): void {
    const isSameSize = content.width === this.content.width && content.height === this.content.height
    this.content = content
    this.isChanged = true
    if (!isSameSize) this.renew()
    this.draw()
  }

  setView(view: View, room: Size): void {
    this.view = view
    this.room = room
    this.draw()
  }

  setChanging(ids: ReadonlySet<string> | undefined): void {
    clearTimeout(this.painting?.rest)
    this.painting = undefined
    this.isLive = ids !== undefined
    const hasMoved = this.drawing?.compositor.hasMoved()
    this.drawing?.compositor.setChanging(ids)
    if (!ids && hasMoved && this.drawing) void this.drawMany(this.drawing)
    // What was drawn roughly meanwhile is now drawn in full.
    if (!ids && isRoughAtFirst(this.content.layers)) {
      this.isChanged = true
      this.draw()
    }
    // What has grown, or was moved into view, wants its pixels.
    if (!ids && this.drawing && (!this.drawing.isWhole || this.hasGrown(this.drawing))) this.renew()
  }

  /** Asks again for pictures that could not be loaded. */
  retry(): void {
    this.renew()
  }

  /** Gets the picture of a layer ready to be painted on. The layer has so many pixels across and down. */
  startPainting(id: string, raster: Size): ShownPicture | undefined {
    const { drawing, painting } = this
    const layer = drawing && findLayer(drawing.scaled(this.content.layers), id)
    if (!drawing || !layer) return undefined
    clearTimeout(painting?.rest)
    const wide = Math.min(raster.width, Math.max(1, Math.ceil(layer.bounds.width / (layer.srcCrop?.width ?? 1))))
    const high = Math.max(1, Math.round((wide * raster.height) / raster.width))
    const part = drawing.compositor.partOf(id) ?? { x: 0, y: 0, width: 1, height: 1 }
    const size = { width: Math.round(part.width * wide), height: Math.round(part.height * high) }
    const context = drawing.compositor.openPicture(layer, Math.max(1, size.width), Math.max(1, size.height))
    if (!context) return undefined
    if (painting?.id !== id || painting.drawing !== drawing) drawing.compositor.setChanging(new Set([id]))
    const shown = { width: wide, height: high, x: Math.round(part.x * wide), y: Math.round(part.y * high) }
    this.painting = { id, drawing, context, shown }
    return shown
  }

  /** Draws all other layers before the first stroke needs them, without holding anybody up. */
  async prepare(id: string, raster: Size): Promise<void> {
    if (isRoughAtFirst(this.content.layers) || !this.startPainting(id, raster)) return
    this.restLater()
    await this.painting?.drawing.compositor.prepareStanding(() => new Promise((resolve) => whenIdle(resolve, 500)))
  }

  private restLater(): void {
    const { painting } = this
    if (!painting) return
    clearTimeout(painting.rest)
    painting.rest = setTimeout(() => this.setChanging(undefined), isRoughAtFirst(this.content.layers) ? 300 : restAfter)
  }

  /** Shows a part of that picture as it has become. */
  showPainted(x: number, y: number, pixels: ImageData): void {
    const { painting } = this
    const { drawing } = painting ?? {}
    const layer = drawing && findLayer(drawing.scaled(this.content.layers), painting?.id)
    if (!painting || !drawing || drawing !== this.drawing || !layer) return
    clearTimeout(painting.rest)
    painting.context.putImageData(pixels, x, y)
    drawing.compositor.notePainted(painting.id)
    const { bounds, srcCrop = { x: 0, y: 0, width: 1, height: 1 }, rotation } = layer
    const { shown } = painting
    const [wide, high] = [bounds.width / srcCrop.width, bounds.height / srcCrop.height]
    const part = {
      x: Math.floor(bounds.x + ((x + shown.x) / shown.width - srcCrop.x) * wide) - 2,
      y: Math.floor(bounds.y + ((y + shown.y) / shown.height - srcCrop.y) * high) - 2,
      width: Math.ceil((pixels.width / shown.width) * wide) + 4,
      height: Math.ceil((pixels.height / shown.height) * high) + 4,
    }
    const whole = { x: 0, y: 0, width: drawing.compositor.width, height: drawing.compositor.height }
    const isAlone = !rotation && !hasEffects(layer.effects) && !isRoughAtFirst(this.content.layers)
    const changed = isAlone ? part : whole
    painting.changed = painting.changed ? boxAround([painting.changed, changed]) : changed
    this.draw()
  }

  /** What is shown is what the layer will name. */
  keepPainted(id: string, painted: Painted): void {
    const { painting } = this
    if (painting?.id !== id || painting.drawing !== this.drawing) return
    painting.drawing.compositor.notePainted(id, painted)
    this.restLater()
  }

  /** Shows a mask while it is being painted. */
  showMask(id: string, mask: HTMLCanvasElement | undefined): void {
    this.drawing?.compositor.setLiveMask(id, mask)
    this.isChanged = true
    this.draw()
  }

  redrawGround(): void {
    this.draw()
  }

  /** The topmost of these layers that shows something at a point of the photo. */
  layerAt(layers: PhotoLayer[], x: number, y: number): PhotoLayer | undefined {
    const { drawing } = this
    if (!drawing) return undefined
    const { scale, region, compositor } = drawing
    const scaled = drawing.scaled(layers)
    const at = scaled.findIndex(
      (layer) => layer.visible && compositor.showsAt(layer, (x - region.x) * scale, (y - region.y) * scale),
    )
    return layers[at]
  }

  /** The colour that is seen there. */
  colorAt(x: number, y: number): [number, number, number, number] | undefined {
    const { drawing } = this
    if (!drawing) return undefined
    const { scale, region, compositor } = drawing
    const context = compositor.getCanvas().getContext('2d')
    const [red = 0, green = 0, blue = 0, opacity = 0] =
      context?.getImageData(Math.floor((x - region.x) * scale), Math.floor((y - region.y) * scale), 1, 1).data ?? []
    return [red, green, blue, opacity]
  }

  /** What is drawn just now, and which part of the photo it is; nothing before there is anything. */
  async look(): Promise<{ image: ImageBitmap; region: Box; isWhole: boolean } | undefined> {
    const { drawing } = this
    if (!drawing) return undefined
    const { region, isWhole, compositor } = drawing
    return { image: await createImageBitmap(compositor.getCanvas()), region, isWhole }
  }

  /** A layer alone, in the middle of a small canvas. */
  drawThumbnail(id: string, canvas: HTMLCanvasElement): void {
    const context = canvas.getContext('2d')
    const layer = this.drawing && findLayer(this.drawing.scaled(this.content.layers), id)
    if (!context || !layer) return
    context.clearRect(0, 0, canvas.width, canvas.height)
    this.drawing?.compositor.drawAlone(layer, context)
  }

  destroy(): void {
    this.isGone = true
    clearTimeout(this.painting?.rest)
    cancelAnimationFrame(this.frame)
    for (const one of [this.drawing, this.coming]) one?.compositor.destroy()
    this.host.replaceChildren()
  }

  private draw(): void {
    if (this.frame || this.isGone) return
    this.frame = requestAnimationFrame(() => {
      this.frame = 0
      const start = performance.now()
      this.drawFrame()
      recordFrame(performance.now() - start)
    })
  }

  private drawFrame(): void {
    const wanted = this.wanted()
    if (!wanted) return
    if (!this.fits(this.coming ?? this.drawing, wanted)) this.begin(wanted)
    if (this.isChanged && this.drawing) this.drawChanges(this.drawing)
    else if (this.painting?.changed) this.drawPainted(this.painting, this.painting.changed)
    if (this.painting) this.painting.changed = undefined
    this.isChanged = false
    this.place()
  }

  /** How large the photo is to be drawn for this view, and which part of it. */
  private wanted(): Pick<Drawing, 'scale' | 'region' | 'isWhole'> | undefined {
    const { width, height, layers } = this.content
    if (this.room.width === 0) return undefined
    const sharp = this.view.zoom * devicePixelRatio
    const whole = { x: 0, y: 0, width, height }
    const boxes = flattenLayers(layers).flatMap(({ src, bounds }) => (src ? [bounds] : []))
    const unpacked = pixelsOf(boxes)
    const around = this.around(this.inView())
    const near = 4 * pixelsOf(boxes.flatMap((box) => commonPixels(box, around) ?? []))
    // What memory has no room for is drawn a little coarser.
    const sharpScale = [1, 0.5, 0.25].find((one) => sharp > one * 0.55 && near * one ** 2 <= mostUnpacked) ?? 0.125
    // Many large layers show soon from their small copies, and sharply a little later.
    const isHeavy = !this.drawing && unpacked * sharpScale ** 2 > mostPixels
    const scale = isHeavy ? Math.min(sharpScale, width * 0.25 <= smallWidth ? 0.25 : 0.125) : sharpScale
    const isWhole = width * height * scale ** 2 <= mostPixels && unpacked * scale ** 2 * 4 <= mostUnpacked
    if (isWhole) return { scale, region: whole, isWhole }
    return { scale, region: commonPixels(whole, this.inView()) ?? whole, isWhole }
  }

  /** With what the view may soon reach. */
  private around({ x, y, width, height }: Box): Box {
    return { x: x - width / 2, y: y - height / 2, width: width * 2, height: height * 2 }
  }

  private inView(): Box {
    const corner = toPhoto(this.view, { x: 0, y: 0 })
    return { ...corner, width: this.room.width / this.view.zoom, height: this.room.height / this.view.zoom }
  }

  private fits(
    drawing: Drawing | undefined,
    { scale, region, isWhole }: NonNullable<ReturnType<PhotoPainter['wanted']>>,
  ) {
    if (!drawing || drawing.scale !== scale || drawing.isWhole !== isWhole) return false
    const { x, y, width, height } = drawing.region
    return (
      region.x >= x && region.y >= y && region.x + region.width <= x + width && region.y + region.height <= y + height
    )
  }

  private hasGrown({ scaled, sharpUpTo }: Drawing): boolean {
    return flattenLayers(scaled(this.content.layers)).some(
      ({ id, bounds }) => bounds.width > (sharpUpTo.get(id) ?? Infinity) * 1.2,
    )
  }

  private renew(): void {
    const wanted = this.wanted()
    if (wanted) this.begin(wanted)
  }

  /** Makes another drawing ready while the present one still shows. */
  private begin({ scale, region, isWhole }: NonNullable<ReturnType<PhotoPainter['wanted']>>): void {
    this.coming?.compositor.destroy()
    const { width, height } = this.content
    const whole = { x: 0, y: 0, width, height }
    const part = isWhole ? whole : (commonPixels(whole, this.around(region)) ?? whole)
    const scaling: Scaling = { scale, x: part.x, y: part.y }
    const size = { width: Math.ceil(part.width * scale), height: Math.ceil(part.height * scale) }
    const sharpUpTo = new Map<string, number>()
    const compositor = new Compositor({
      ...size,
      maxCacheBytes: cacheBytes,
      page: { x: -part.x * scale, y: -part.y * scale, width: width * scale, height: height * scale },
      load: (src, layer, painted) => this.load(src, layer, painted, sharpUpTo, isWhole ? undefined : size),
    })
    const coming = {
      scale,
      region: part,
      isWhole,
      compositor,
      scaled: layerScaler(scaling),
      shown: this.content.layers,
      sharpUpTo,
    }
    this.coming = coming
    void this.finish(coming)
  }

  private async finish(coming: Drawing): Promise<void> {
    const { compositor, scaled } = coming
    coming.shown = this.content.layers
    compositor.setLayers(scaled(this.content.layers))
    await compositor.render()
    if (this.coming !== coming || this.isGone) return
    this.coming = undefined
    this.drawing?.compositor.destroy()
    this.drawing = coming
    const canvas = compositor.getCanvas()
    canvas.style.cssText = 'position:absolute;inset:0 auto auto 0;transform-origin:0 0'
    this.host.replaceChildren(canvas)
    // Something may have been changed meanwhile.
    if (coming.shown !== this.content.layers) this.drawChanges(coming)
    this.place()
    this.draw()
    this.hooks.onDrawn()
  }

  private async load(
    src: string,
    { id, bounds, rotation, srcCrop, warpCorners }: PhotoLayer,
    painted: Painted | undefined,
    sharpUpTo: Map<string, number>,
    view?: Size,
  ) {
    const { x, y, width, height } = bounds
    const isPart = view && !rotation && !srcCrop && !warpCorners
    const seen = isPart && commonPixels(bounds, { x: 0, y: 0, ...view })
    const part = seen
      ? { x: (seen.x - x) / width, y: (seen.y - y) / height, width: seen.width / width, height: seen.height / height }
      : undefined
    try {
      const wide = width / (srcCrop?.width ?? 1)
      const picture = await unpackPixels(src, Math.max(1, Math.ceil(isPart && !seen ? 16 : wide)), part, painted)
      // A picture that has no more pixels gets no sharper.
      if (!part && picture.image.width >= Math.floor(wide)) sharpUpTo.set(id, width)
      this.hooks.onPicture(src, true)
      return picture
    } catch (error) {
      console.warn('The picture of a layer could not be loaded:', error)
      this.hooks.onPicture(src, false)
      return { image: new OffscreenCanvas(1, 1) }
    }
  }

  /** Draws anew what has changed, and no more. */
  private drawChanges(drawing: Drawing): void {
    // What is newest then follows when it is done.
    if (this.busy === drawing) return undefined
    if (!this.isLive && countNew(drawing.shown, this.content.layers) > mostAtOnce) return void this.drawMany(drawing)
    const { compositor, scaled } = drawing
    const [before, after] = [scaled(drawing.shown), scaled(this.content.layers)]
    drawing.shown = this.content.layers
    compositor.setLayers(after)
    compositor.renderViewport = changedPart(before, after)
    if (compositor.isComplete()) compositor.renderNow()
    else {
      compositor.renderNow()
      void compositor.render().then(() => this.hooks.onDrawn())
    }
    compositor.renderViewport = undefined
    return undefined
  }

  /** Draws many new layers, such as those of a file, without holding the page up. */
  private async drawMany(drawing: Drawing): Promise<void> {
    const { layers } = this.content
    this.busy = drawing
    await drawing.compositor.render(drawing.scaled(layers))
    this.busy = undefined
    if (this.drawing !== drawing || this.isGone) return
    drawing.shown = layers
    this.isChanged ||= layers !== this.content.layers
    this.draw()
    this.hooks.onDrawn()
  }

  private drawPainted({ drawing: { compositor } }: Painting, part: Box): void {
    compositor.renderViewport = part
    compositor.renderNow()
    compositor.renderViewport = undefined
  }

  /** Lays what is drawn where the view wants it. */
  private place(): void {
    const { zoom, x, y } = this.view
    if (this.drawing) {
      const { region, scale, compositor } = this.drawing
      const canvas = compositor.getCanvas()
      canvas.style.transform = `translate(${x + region.x * zoom}px, ${y + region.y * zoom}px) scale(${zoom / scale})`
      canvas.style.imageRendering = zoom * devicePixelRatio > 2 ? 'pixelated' : ''
    }
    const { ground, room } = this
    const context = ground.getContext('2d')
    if (!context) return
    if (ground.width !== room.width || ground.height !== room.height) Object.assign(ground, room)
    context.clearRect(0, 0, room.width, room.height)
    const [left, top] = [Math.max(0, x), Math.max(0, y)]
    const right = Math.min(room.width, x + this.content.width * zoom)
    const bottom = Math.min(room.height, y + this.content.height * zoom)
    if (right > left && bottom > top) drawTransparencyChecker(context, left, top, right - left, bottom - top)
  }
}

/** How many layers a tree has that another one has not. */
function countNew(before: PhotoLayer[], after: PhotoLayer[]): number {
  const known = new Set(flattenLayers(before))
  return flattenLayers(after).filter((layer) => !known.has(layer)).length
}

/** The part of the photo in which two trees differ; nothing where that may be all of it. */
function changedPart(before: PhotoLayer[], after: PhotoLayer[]): Box | undefined {
  const [old, now] = [new Set(before), new Set(after)]
  const kept = before.filter((layer) => now.has(layer))
  if (after.filter((layer) => old.has(layer)).some((layer, at) => layer !== kept[at])) return undefined
  const boxes = [...before.filter((layer) => !now.has(layer)), ...after.filter((layer) => !old.has(layer))].map(
    layerPaintBounds,
  )
  const known = boxes.filter((box) => box !== undefined)
  if (known.length === 0 || known.length < boxes.length) return undefined
  const { x, y, width, height } = boxAround(known)
  return { x: Math.floor(x) - 1, y: Math.floor(y) - 1, width: Math.ceil(width) + 3, height: Math.ceil(height) + 3 }
}
