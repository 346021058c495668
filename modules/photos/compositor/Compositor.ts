import { countMetric, metricsEnabled, setGauge, timeAsync, timeSync } from '~/modules/photos/metrics/metrics'
import { flattenLayers } from '~/modules/photos/model/layerTree'
import { clearPixel, type Painted } from '~/modules/photos/model/painted'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { isWithinLayer } from '~/modules/photos/model/turned'
import { hasEffects } from '~/modules/photos/model/layerRows'
import type { Picture } from '~/modules/photos/pixels/pictureWork'
import { areFontsReady, arrivedFonts, awaitFonts } from '~/modules/photos/text/textFonts'
import { createBreather } from '~/shared/drawing/svg/inSlices'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { blendLayerPixels, isComputedMode } from './blendPixels'
import { type BrushMask, drawEffects, layOn } from './drawEffects'
import { commonPixels, effectMargin, layerPaintBounds } from './layerPaintBounds'
import { drawImageOnQuad } from './drawImageOnQuad'
import { adjustedPart, adjustInPlace, putInPlace } from './adjustSurface'
import { drawOwn, flatten } from './drawOwn'
import { drawPicture } from './drawPicture'
import { layerMove } from './layerMove'
import { LayerRasterCache } from './LayerRasterCache'
import { ObjectIdentityMap, structuralSignature } from './layerSignature'
import type { Corner } from './perspective'
import { applyMaskDensityFeather } from './maskDensity'
import { outlineOf } from './outlineOf'
import { newCanvas, ScratchPool, type Surface } from './ScratchPool'

/** `painted` belongs to the layer's own picture, and to none of its masks. */
type LoadPicture = (src: string, layer: PhotoLayer, painted?: Painted) => Promise<Picture>

type Options = {
  width: number
  height: number
  maxCacheBytes?: number
  load: LoadPicture
  /** Draws one layer after the other and forgets its pixels: slower, in little memory. */
  isFrugal?: boolean
  /** Where all of the photo lies, if this is a part of it. */
  page?: Box
}

type Resource = { key: string; src: string; layer: PhotoLayer; painted?: Painted }
/** A layer with those above it that show only where it does, the lowest first. */
type Unit = { base: PhotoLayer; clipped: PhotoLayer[] }

/** The pictures that a layer is drawn from, by the names under which they are kept. */
function resourcesOf(layer: PhotoLayer): Resource[] {
  const { id, src, psdMaskSrc, psdLayerMask, effects, painted } = layer
  const brush = effects?.effectsBrush?.enabled ? effects.effectsBrush : undefined
  const named: [string, string | undefined][] = [
    [id, src],
    [`psdmask__${id}`, psdMaskSrc],
    [`layermask__${id}`, psdLayerMask?.enabled ? psdLayerMask.src : undefined],
    [`${id}__effectsBrushMask`, brush?.maskDataUrl],
    ...(brush?.stack ?? []).map((item): [string, string | undefined] => [
      `${id}__ebStack_${item.id}`,
      item.enabled ? item.maskDataUrl : undefined,
    ]),
  ]
  return named.flatMap(([key, address]) =>
    address ? [{ key, src: address, layer, painted: key === id ? painted : undefined }] : [],
  )
}

/** From the lowest. What is clipped to a hidden layer is hidden with it. */
export function unitsOf(layers: PhotoLayer[]): Unit[] {
  const units: Unit[] = []
  for (const layer of layers.toReversed()) {
    const below = units.at(-1)
    if (layer.clippingMask && below) below.clipped.push(layer)
    else units.push({ base: layer, clipped: [] })
  }
  return units.filter(({ base }) => base.visible)
}

const layersOf = (units: Unit[]) => units.flatMap(({ base, clipped }) => [base, ...clipped])

/** Leaves of what lies in a frame the part within its outline. */
function clipToFrame({ context }: Surface, frame: PhotoLayer): void {
  context.globalCompositeOperation = 'destination-in'
  context.fillStyle = '#000000'
  context.fill(outlineOf(frame), frame.pathData?.fillRule ?? 'nonzero')
  context.globalCompositeOperation = 'source-over'
}

function close({ image, release }: Picture): void {
  if (release) release()
  else if (image instanceof ImageBitmap) image.close()
}

/** Another picture in the place of a layer, without what the layer looks like. */
function placeOf(layer: PhotoLayer, id: string): PhotoLayer {
  const { name, type, visible, opacity, blendMode, bounds, rotation, srcCrop, warpCorners, preWarpBounds } = layer
  return { id, name, type, visible, opacity, blendMode, bounds, rotation, srcCrop, warpCorners, preWarpBounds }
}

/** Drawing that can rest between two layers, and go on later. */
type Drawn<Result = void> = Generator<undefined, Result>

function atOnce<Result>(drawing: Drawn<Result>): Result {
  for (;;) {
    const { done, value } = drawing.next()
    if (done) return value
  }
}

const adjustmentsOf = ({ adjustments = [] }: PhotoLayer) => adjustments.filter(({ enabled }) => enabled)

/** Whether a tree is drawn more roughly while it changes: colours on fewer pixels, perspective in larger pieces. */
export const isRoughAtFirst = (layers: PhotoLayer[]): boolean =>
  flattenLayers(layers).some((layer) => layer.warpCorners || adjustmentsOf(layer).length > 0)

/** Draws a tree of layers, for the stage as for thumbnails and files. */
export class Compositor {
  readonly canvas: HTMLCanvasElement
  readonly width: number
  readonly height: number
  /** The part to draw anew; all of it without one. */
  renderViewport: Box | undefined
  renderedViewport: Box | undefined
  private layers: PhotoLayer[] = []
  private readonly output: Surface
  private readonly imageCache = new Map<string, { src: string; painted?: Painted; picture: Picture }>()
  private readonly loading = new Map<string, Promise<void>>()
  /** What was asked for last under each name: of several that are on their way, only this one will show. */
  private readonly wanted = new Map<string, string>()
  private readonly pool = new ScratchPool()
  private readonly rasterCache: LayerRasterCache
  private readonly rasterCacheEnabled: boolean
  private readonly identity = new ObjectIdentityMap()
  private readonly options: Options
  private readonly whole: Box
  /** Layers whose corners were drawn apart, flat: moving them draws nothing anew. */
  private readonly flats = new Map<string, { signature: string; canvas: HTMLCanvasElement }>()
  /** Masks that are being painted. */
  private readonly liveMasks = new Map<string, HTMLCanvasElement>()
  private isGone = false
  /** Counts the pictures that were drawn at once. */
  private renderings = 0
  /** Below 1 adjustments work on fewer pixels. */
  private detail = 1
  /** While one layer changes: what lies below and above it, drawn already. */
  private standing:
    | {
        changing: ReadonlySet<string>
        parts: Map<number, { of: PhotoLayer[]; surface: Surface }>
        /** Groups as they were when they began to move. */
        moved: Map<string, { layer: PhotoLayer; surface: Surface }>
      }
    | undefined

  constructor(options: Options) {
    const { width, height, maxCacheBytes } = options
    this.options = options
    this.width = width
    this.height = height
    this.whole = { x: 0, y: 0, width, height }
    this.canvas = newCanvas(width, height)
    const context = this.canvas.getContext('2d')
    if (!context) throw new Error('This browser draws no canvas')
    this.output = { canvas: this.canvas, context, x: 0, y: 0 }
    this.rasterCache = new LayerRasterCache({ maxBytes: maxCacheBytes })
    this.rasterCacheEnabled = this.rasterCache.fitsDocument(width, height)
  }

  getCanvas(): HTMLCanvasElement {
    return this.canvas
  }

  setLayers(layers: PhotoLayer[]): void {
    this.layers = layers
    const all = flattenLayers(layers)
    const ids = new Set(all.map(({ id }) => id))
    this.rasterCache.pruneTo(ids)
    for (const id of this.flats.keys()) if (!ids.has(id)) this.flats.delete(id)
  }

  /** Shows a mask while a brush paints it; its opacity says where the layer shows. */
  setLiveMask(id: string, mask: HTMLCanvasElement | undefined): void {
    if (mask) this.liveMasks.set(id, mask)
    else this.liveMasks.delete(id)
  }

  /** The picture of a layer as a canvas of that size, on which somebody paints. */
  openPicture({ id, src, painted }: PhotoLayer, width: number, height: number): CanvasRenderingContext2D | undefined {
    const cached = this.imageCache.get(id)
    if (!cached) {
      // A layer that was begun just now holds nothing that would have to come first.
      if (src !== clearPixel) return undefined
      const canvas = newCanvas(width, height)
      this.imageCache.set(id, { src, picture: { image: canvas } })
      return canvas.getContext('2d') ?? undefined
    }
    // After a step back the picture to go on from is still on its way.
    if (cached.src !== src || cached.painted !== painted) return undefined
    const { image, part } = cached.picture
    if (image instanceof HTMLCanvasElement && image.width === width && image.height === height)
      return image.getContext('2d') ?? undefined
    const canvas = newCanvas(width, height)
    const context = canvas.getContext('2d')
    context?.drawImage(image, 0, 0, width, height)
    if (image instanceof ImageBitmap) image.close()
    this.imageCache.set(id, { ...cached, picture: { image: canvas, part } })
    return context ?? undefined
  }

  /** What was painted on a picture shows, and is what the layer names from now on. */
  notePainted(id: string, painted?: Painted): void {
    const cached = this.imageCache.get(id)
    if (cached)
      this.imageCache.set(id, { ...cached, painted: painted ?? cached.painted, picture: { ...cached.picture } })
  }

  /** Which part of its picture a layer holds just now; all of it where this is absent. */
  partOf = (id: string): Box | undefined => this.pictureOf(id)?.part

  /** While these change, all others are drawn only once. */
  setChanging(ids: ReadonlySet<string> | undefined): void {
    this.standing = ids && { changing: ids, parts: new Map(), moved: new Map() }
    if (!ids) this.pool.releaseNamed()
  }

  /** Draws layers as soon as their pictures are here, a few at a time. What was drawn before shows until then. */
  async render(layers: PhotoLayer[] = this.layers): Promise<void> {
    countMetric('compositor.renderAsync')
    if (this.options.isFrugal) return this.renderOneByOne(layers)
    const before = this.layers
    await timeAsync('compositor.preload', () => this.preloadImages(layers))
    const { renderings } = this
    const ready = this.pool.acquireScratch(this.width, this.height)
    const drawing = this.renderLayerStack(ready, layers)
    const breathe = createBreather()
    while (!this.isGone && !drawing.next().done) await breathe()
    if (this.isGone) return undefined
    // Others that have been set meanwhile are newer.
    if (this.layers === before) this.setLayers(layers)
    if (this.layers === layers && this.renderings === renderings) {
      this.clearViewport()
      layOn(this.output, ready)
    } else this.renderNow()
    this.pool.releaseScratch(ready)
    this.pool.scheduleScratchEviction()
    return this.reportMemory()
  }

  private async renderOneByOne(layers: PhotoLayer[]): Promise<void> {
    this.clearViewport()
    const units = unitsOf(layers)
    for (const [at, unit] of units.entries()) {
      await this.preloadImages(layersOf([unit]))
      const following = layersOf(units.slice(at + 1, at + 2))
      const wanted = flattenLayers(following).flatMap(resourcesOf)
      // The next picture is unpacked while this one is drawn.
      const unpacking = this.preloadImages(following)
      atOnce(this.drawUnit(this.output, unit))
      await unpacking
      this.forgetImages(new Set(wanted.map(({ key }) => key)))
    }
  }

  /** Draws with the pictures that are here already. */
  renderNow(): void {
    this.renderings += 1
    this.renderedViewport = this.renderViewport
    const { context } = this.output
    context.save()
    const part = this.renderViewport && commonPixels(this.renderViewport, this.whole)
    if (part) {
      context.beginPath()
      context.rect(part.x, part.y, part.width, part.height)
      context.clip()
    }
    this.clearViewport()
    timeSync('compositor.renderLayers', () => {
      if (this.standing) this.drawAroundChanging(this.standing)
      else atOnce(this.renderLayerStack(this.output, this.layers))
    })
    context.restore()
    this.pool.scheduleScratchEviction()
    this.reportMemory()
  }

  /** Whether pictures are missing that are still to come. */
  isComplete(): boolean {
    const isHere = ({ key, src, painted }: Resource) => {
      const cached = this.imageCache.get(key)
      return cached?.src === src && cached.painted === painted
    }
    return areFontsReady(this.layers) && flattenLayers(this.layers).flatMap(resourcesOf).every(isHere)
  }

  async preloadImages(layers: PhotoLayer[]): Promise<void> {
    const pictures = flattenLayers(layers).flatMap(resourcesOf)
    await Promise.all([awaitFonts(layers), ...pictures.map((resource) => this.loadImage(resource))])
  }

  /** Whether a layer shows anything at a point. Texts are met in all of their box, and thin lines beside them, too. */
  showsAt(layer: PhotoLayer, x: number, y: number): boolean {
    if (layer.textData) return isWithinLayer(layer, { x, y })
    const reach = layer.shapeData || layer.pathData ? 3 : 0
    const size = 2 * reach + 1
    const [left, top] = [Math.floor(x) - reach, Math.floor(y) - reach]
    const box = layerPaintBounds(layer)
    if (
      layer.type === 'adjustment-layer' ||
      (box && !commonPixels(box, { x: left, y: top, width: size, height: size }))
    )
      return false
    const point = this.pool.acquireScratch(size, size, left, top)
    atOnce(this.drawLayer(point, { ...layer, opacity: 1, blendMode: 'normal' }))
    const { data } = point.context.getImageData(0, 0, size, size)
    this.pool.releaseScratch(point)
    return data.some((value, at) => at % 4 === 3 && value > 8)
  }

  /** A layer's own picture, as large as it fits into a small canvas. */
  drawAlone(layer: PhotoLayer, context: CanvasRenderingContext2D): void {
    const picture = this.pictureOf(layer.id)
    if (!picture && !layer.shapeData && !layer.pathData) return
    const { width, height } = context.canvas
    const scale = Math.min(width / layer.bounds.width, height / layer.bounds.height)
    const size = { width: layer.bounds.width * scale, height: layer.bounds.height * scale }
    const bounds = { x: (width - size.width) / 2, y: (height - size.height) / 2, ...size }
    drawOwn(context, { ...layer, bounds, rotation: 0 }, picture)
  }

  destroy(): void {
    this.isGone = true
    this.forgetImages()
    this.rasterCache.clear()
    this.pool.destroy()
    this.layers = []
    this.standing = undefined
    this.flats.clear()
    this.liveMasks.clear()
    this.canvas.width = this.canvas.height = 0
  }

  private clearViewport(): void {
    this.output.context.clearRect(0, 0, this.width, this.height)
  }

  private forgetImages(kept: ReadonlySet<string> = new Set()): void {
    for (const [key, { picture }] of this.imageCache) {
      if (kept.has(key)) continue
      close(picture)
      this.imageCache.delete(key)
    }
  }

  /** A picture that can't be loaded leaves its layer empty; the next rendering tries again. */
  private async loadImage({ key, src, layer, painted }: Resource): Promise<void> {
    const cached = this.imageCache.get(key)
    const under = `${key} ${src} ${this.identity.idOf(painted)}`
    this.wanted.set(key, under)
    if (cached?.src === src && cached.painted === painted) {
      countMetric('cache.imageHit')
      return
    }
    countMetric('cache.imageMiss')
    const known = this.loading.get(under)
    if (known) return known
    const work = this.options
      .load(src, layer, painted)
      .then((picture) => {
        const now = this.imageCache.get(key)
        // Somebody paints on it already.
        const isHere = now?.src === src && now.painted === painted
        const isLate = isHere || this.wanted.get(key) !== under
        const old = isLate ? picture : now?.picture
        if (old) close(old)
        if (isLate) return
        this.imageCache.set(key, { src, painted, picture })
        if (this.standing) this.standing = { ...this.standing, parts: new Map(), moved: new Map() }
      })
      .catch((error: unknown) => console.warn('[Compositor] Failed to load image for layer:', key, error))
      .finally(() => this.loading.delete(under))
    this.loading.set(under, work)
    return work
  }

  private pictureOf = (key: string) => this.imageCache.get(key)?.picture

  /** From below: lists of units that stand while others change, and each that is drawn anew every time. */
  private runsAround(changing: ReadonlySet<string>): (Unit | Unit[])[] {
    const isChanging = (layer: PhotoLayer): boolean => flattenLayers([layer]).some(({ id }) => changing.has(id))
    const runs: (Unit | Unit[])[] = []
    let isAbove = false
    for (const unit of unitsOf(this.layers)) {
      const moves = [unit.base, ...unit.clipped].some(isChanging)
      // Above what changes a mode mixes with it anew each time; below it all is settled.
      const isSettled = unit.base.blendMode === 'normal' && unit.base.type !== 'adjustment-layer'
      const last = runs.at(-1)
      if (moves || (isAbove && !isSettled)) runs.push(unit)
      else if (Array.isArray(last)) last.push(unit)
      else runs.push([unit])
      isAbove ||= moves
    }
    return runs
  }

  /** Whether something was laid elsewhere as it is, and may lie beside its place by a part of a pixel. */
  hasMoved = (): boolean => (this.standing?.moved.size ?? 0) > 0

  /** A group that is only moved is drawn once, and then laid elsewhere. Says whether it could be. */
  private drawMoved({ base, clipped }: Unit): boolean {
    const { standing } = this
    if (!standing || !base.children || clipped.length > 0) return false
    const known = standing.moved.get(base.id)
    const by = known && layerMove(known.layer, base)
    if (by) {
      const { surface } = known
      const [x, y] = [surface.x + Math.round(by.x), surface.y + Math.round(by.y)]
      this.compose(this.output, { ...surface, x, y }, base.opacity, base.blendMode)
      return true
    }
    const box = layerPaintBounds(base)
    const all = box && commonPixels(box, box)
    const content = all && atOnce(this.contentOf(base))
    if (!content) return false
    const { canvas, x, y } = content.surface
    // What lies outside of the photo was left out.
    if (canvas.width >= all.width && canvas.height >= all.height) {
      const copy = this.pool.getScratch(`moved-${base.id}`, canvas.width, canvas.height)
      copy.context.drawImage(canvas, 0, 0)
      standing.moved.set(base.id, { layer: base, surface: { ...copy, x, y } })
    }
    this.compose(this.output, content.surface, base.opacity, base.blendMode)
    if (!content.isKept) this.pool.releaseScratch(content.surface)
    return true
  }

  private drawAroundChanging({ changing, parts }: NonNullable<Compositor['standing']>): void {
    for (const [number, run] of this.runsAround(changing).entries()) {
      if (!Array.isArray(run)) {
        this.detail = 0.5
        if (!this.drawMoved(run)) atOnce(this.drawUnit(this.output, run))
        this.detail = 1
        continue
      }
      const of = layersOf(run)
      let part = parts.get(number)
      if (part?.of.length !== of.length || part.of.some((layer, at) => layer !== of[at])) {
        part = { of, surface: this.pool.getScratch(`standing-${number}`, this.width, this.height) }
        for (const unit of run) atOnce(this.drawUnit(part.surface, unit))
        parts.set(number, part)
      }
      layOn(this.output, part.surface)
    }
  }

  /** Draws what will stand around the layers that are about to change, one unit at a time, with rests in between. */
  async prepareStanding(rest: () => Promise<void>): Promise<void> {
    const { standing } = this
    if (!standing) return
    for (const [number, run] of this.runsAround(standing.changing).entries()) {
      if (!Array.isArray(run) || standing.parts.has(number)) continue
      const surface = this.pool.getScratch(`ready-${number}`, this.width, this.height)
      for (const unit of run) {
        await rest()
        // Something else has begun, or somebody was quicker.
        if (this.standing !== standing || standing.parts.has(number)) return
        atOnce(this.drawUnit(surface, unit))
      }
      standing.parts.set(number, { of: layersOf(run), surface })
    }
  }

  private *renderLayerStack(target: Surface, layers: PhotoLayer[]): Drawn {
    for (const unit of unitsOf(layers)) {
      yield* this.drawUnit(target, unit)
      yield
    }
  }

  private *drawUnit(target: Surface, { base, clipped }: Unit): Drawn {
    const shown = clipped.filter(({ visible }) => visible)
    if (base.type === 'adjustment-layer') {
      this.adjust(target, base)
      for (const layer of shown) yield* this.drawUnit(target, { base: layer, clipped: [] })
      return
    }
    if (shown.length === 0) return yield* this.drawLayer(target, base)
    const { width, height } = target.canvas
    const together = this.pool.acquireScratch(width, height, target.x, target.y)
    yield* this.drawLayer(together, { ...base, opacity: 1, blendMode: 'normal' })
    const outline = this.pool.acquireScratch(width, height, target.x, target.y)
    layOn(outline, together)
    for (const layer of shown) {
      if (layer.type === 'adjustment-layer') {
        this.adjust(together, layer)
        continue
      }
      const one = this.pool.acquireScratch(width, height, target.x, target.y)
      yield* this.drawLayer(one, { ...layer, opacity: 1, blendMode: 'normal' })
      one.context.globalCompositeOperation = 'destination-in'
      layOn(one, outline)
      this.compose(together, one, layer.opacity, layer.blendMode)
      this.pool.releaseScratch(one)
    }
    this.compose(target, together, base.opacity, base.blendMode)
    this.pool.releaseScratch(outline)
    this.pool.releaseScratch(together)
  }

  /** Changes the colours of all that lies there already. */
  private adjust(target: Surface, layer: PhotoLayer): void {
    const adjustments = adjustmentsOf(layer)
    const { canvas, x, y } = target
    const all = { x, y, width: canvas.width, height: canvas.height }
    // Outside of the part that is drawn anew it has been done before.
    const part = commonPixels(all, (target === this.output && this.renderViewport) || all)
    if (adjustments.length === 0 || layer.opacity === 0 || !part) return undefined
    const isNormal = layer.blendMode === 'normal'
    const isWhole = layer.opacity === 1 && !layer.psdLayerMask?.enabled && !this.liveMasks.has(layer.id)
    if (this.options.isFrugal && isNormal && isWhole) return adjustInPlace(target, part, adjustments)
    const changed = adjustedPart(target, part, adjustments, this.detail, this.pool)
    if (!isNormal) {
      const below = this.pool.acquireScratch(part.width, part.height, part.x, part.y)
      layOn(below, target)
      this.compose(below, changed, 1, layer.blendMode)
      changed.context.globalCompositeOperation = 'source-in'
      layOn(changed, below)
      changed.context.globalCompositeOperation = 'source-over'
      this.pool.releaseScratch(below)
    }
    if (isWhole) putInPlace(target, changed)
    else {
      const mask = this.pool.acquireScratch(part.width, part.height, part.x, part.y)
      mask.context.globalAlpha = layer.opacity
      mask.context.fillRect(part.x, part.y, part.width, part.height)
      mask.context.globalAlpha = 1
      this.drawMasks(mask, layer)
      putInPlace(target, changed, mask)
      this.pool.releaseScratch(mask)
    }
    this.pool.releaseScratch(changed)
    return undefined
  }

  private *drawLayer(target: Surface, layer: PhotoLayer): Drawn {
    if (layer.type === 'adjustment-layer') return
    const { opacity, blendMode } = layer
    const isMasked = layer.psdMaskSrc !== undefined || layer.psdLayerMask?.enabled || this.liveMasks.has(layer.id)
    const isFaded = layer.paintOpacity !== undefined
    const isPicture = !layer.children && !layer.textData && !layer.shapeData && !layer.pathData && !layer.pattern
    const isPlain =
      isPicture &&
      !isFaded &&
      !layer.warpCorners &&
      !hasEffects(layer.effects) &&
      !isMasked &&
      !layer.adjustments?.length
    if (isPlain && !isComputedMode(blendMode)) {
      const picture = this.pictureOf(layer.id)
      if (!picture) return
      target.context.globalAlpha = opacity
      target.context.globalCompositeOperation = blendMode === 'normal' ? 'source-over' : blendMode
      drawPicture(target.context, layer, picture)
      target.context.globalAlpha = 1
      target.context.globalCompositeOperation = 'source-over'
      return
    }
    const content = yield* this.contentOf(layer)
    if (!content) return
    this.compose(target, content.surface, opacity, blendMode)
    if (!content.isKept) this.pool.releaseScratch(content.surface)
  }

  /** Lays a finished picture on what is there. */
  private compose(target: Surface, from: Surface, opacity: number, blendMode: PhotoLayer['blendMode']): void {
    const { context } = target
    if (!isComputedMode(blendMode)) {
      context.globalAlpha = opacity
      context.globalCompositeOperation = blendMode === 'normal' ? 'source-over' : blendMode
      layOn(target, from)
      context.globalAlpha = 1
      context.globalCompositeOperation = 'source-over'
      return
    }
    const { width, height } = from.canvas
    const mixed = this.pool.acquireScratch(width, height, from.x, from.y)
    layOn(mixed, target)
    blendLayerPixels(mixed.context, from.canvas, opacity, blendMode)
    context.save()
    context.beginPath()
    context.rect(from.x, from.y, width, height)
    context.clip()
    context.clearRect(from.x, from.y, width, height)
    layOn(target, mixed)
    context.restore()
    this.pool.releaseScratch(mixed)
  }

  /** A layer with its masks and effects, before it is laid on others. */
  private *contentOf(layer: PhotoLayer): Drawn<{ surface: Surface; isKept: boolean } | undefined> {
    const margin = effectMargin(layer)
    const { width, height } = this
    const room = { x: -margin, y: -margin, width: width + 2 * margin, height: height + 2 * margin }
    const box = commonPixels(layerPaintBounds(layer) ?? this.whole, room)
    if (!box) return undefined
    const signature = this.rasterCacheEnabled ? this.layerSignature(layer) : ''
    const known = this.rasterCacheEnabled ? this.rasterCache.get(layer.id, signature) : undefined
    if (known) return { surface: known, isKept: true }
    const surface = this.pool.acquireScratch(box.width, box.height, box.x, box.y)
    if (layer.children) yield* this.renderLayerStack(surface, layer.children)
    else this.drawPlaced(surface, layer, this.pictureOf(layer.id))
    yield
    if (layer.isMaskFrame) clipToFrame(surface, layer)
    const adjustments = adjustmentsOf(layer)
    if (adjustments.length > 0) {
      const changed = adjustedPart(surface, box, adjustments, this.detail, this.pool)
      putInPlace(surface, changed)
      this.pool.releaseScratch(changed)
    }
    this.drawMasks(surface, layer)
    yield
    drawEffects(surface, layer, this.brushMasks(layer), this.pool)
    const isKept = this.rasterCacheEnabled && this.rasterCache.put(layer.id, signature, surface)
    if (isKept) this.pool.giveAway(surface)
    return { surface, isKept }
  }

  /** What a layer itself shows, or another picture in its place. */
  private drawPlaced(surface: Surface, layer: PhotoLayer, picture: Picture | undefined): void {
    if (!layer.warpCorners) return drawOwn(surface.context, layer, picture)
    const { canvas, margin } = this.flatOf(layer, layer.warpCorners, picture)
    return drawImageOnQuad(surface, canvas, layer.warpCorners, margin, 0.25 / this.detail ** 2)
  }

  /** A layer whose corners were drawn apart, as it was before. */
  private flatOf(layer: PhotoLayer, corners: Corner[], picture: Picture | undefined) {
    const flat = flatten(layer, corners)
    const look = structuralSignature({ ...flat.layer, effects: undefined }, this.identity)
    const signature = `${look}|${this.identity.idOf(picture)}|${arrivedFonts.get()}`
    const known = this.flats.get(layer.id)
    if (known?.signature === signature) return { canvas: known.canvas, margin: flat.margin }
    const canvas = newCanvas(flat.width, flat.height)
    const context = canvas.getContext('2d')
    if (context) drawOwn(context, flat.layer, picture)
    this.flats.set(layer.id, { signature, canvas })
    return { canvas, margin: flat.margin }
  }

  private drawMasks(surface: Surface, layer: PhotoLayer): void {
    const { density = 255, feather = 0, enabled = false, isOnLayer = false } = layer.psdLayerMask ?? {}
    const live = this.liveMasks.get(layer.id)
    const own = live ? { image: live } : enabled ? this.pictureOf(`layermask__${layer.id}`) : undefined
    const masks = [
      {
        picture: this.pictureOf(`psdmask__${layer.id}`),
        density: 255,
        feather: 0,
        isOnLayer: false,
        bounds: undefined,
      },
      { picture: own, density, feather, isOnLayer, bounds: layer.psdLayerMask?.bounds },
    ]
    const page = this.options.page ?? this.whole
    for (const mask of masks) {
      if (!mask.picture) continue
      const drawn = this.pool.acquireScratch(surface.canvas.width, surface.canvas.height, surface.x, surface.y)
      if (mask.isOnLayer) {
        this.drawPlaced(drawn, placeOf(layer, `mask of ${layer.id}`), mask.picture)
      } else drawPicture(drawn.context, { bounds: mask.bounds ?? page }, mask.picture)
      const soft = applyMaskDensityFeather(drawn.canvas, mask.density, mask.feather, this.pool)
      surface.context.globalCompositeOperation = 'destination-in'
      layOn(surface, { ...drawn, canvas: soft })
      surface.context.globalCompositeOperation = 'source-over'
      this.pool.releaseScratch(drawn)
    }
  }

  private brushMasks(layer: PhotoLayer): BrushMask[] {
    const { id, effects } = layer
    const brush = effects?.effectsBrush
    if (!brush?.enabled) return []
    const items = [
      { key: `${id}__effectsBrushMask`, ...brush },
      ...(brush.stack ?? []).map((item) => ({ key: `${id}__ebStack_${item.id}`, ...item })),
    ]
    return items.flatMap(({ key, enabled, type = 'blur', strength = 0.5 }) => {
      const live = this.liveMasks.get(key)
      const picture = enabled ? ((live && { image: live }) ?? this.pictureOf(key)) : undefined
      if (!picture) return []
      return [{ paint: (mask) => this.drawPlaced(mask, placeOf(layer, key), picture), type, strength }]
    })
  }

  /** The same for as long as the layer looks the same, whatever it is laid on. */
  private layerSignature(layer: PhotoLayer): string {
    const images = flattenLayers([layer])
      .flatMap(resourcesOf)
      .map(({ key }) => this.identity.idOf(this.pictureOf(key)))
    const detail = isRoughAtFirst([layer]) ? this.detail : 1
    const painted = [...this.liveMasks.keys()]
    const isLive =
      painted.length > 0 && flattenLayers([layer]).some(({ id }) => painted.some((key) => key.startsWith(id)))
    const live = isLive ? crypto.randomUUID() : ''
    return `${structuralSignature(layer, this.identity)}|${images.join('|')}|${arrivedFonts.get()}|${detail}|${live}`
  }

  private reportMemory(): void {
    if (!metricsEnabled()) return
    const decoded = [...this.imageCache.values()].map(({ picture: { image } }) => image.width * image.height * 4)
    const { bytes, entries, hits, misses, evictions } = this.rasterCache.stats()
    setGauge('mem.canvasBytes', this.width * this.height * 4 + this.pool.bytes)
    setGauge(
      'mem.decodedImageBytes',
      decoded.reduce((sum, size) => sum + size, 0),
    )
    setGauge('mem.layerCacheBytes', bytes)
    setGauge('cache.imageEntries', this.imageCache.size)
    setGauge('cache.scratchPooled', this.pool.pooled)
    setGauge('cache.layerEntries', entries)
    setGauge('cache.layerHits', hits)
    setGauge('cache.layerMisses', misses)
    setGauge('cache.layerEvictions', evictions)
    setGauge('cache.layerHitRate', hits + misses === 0 ? 0 : hits / (hits + misses))
  }
}
