/*
 * Builds the tree of photo layers from a file that ag-psd has read, gathering losses and the
 * places of texts on the way. One Reading is shared by the whole run: readAll, layerOf and
 * contentOf hand it on as they call each other for nested groups. Pixels leave through keep, and
 * only their names stay in the tree. Layers are read one after another, and each gives up its raw
 * data once its content and mask are taken. If no layer comes of it, the picture of all layers
 * together takes their place.
 */
import { getCompositeImageData, getLayerImageData, getLayerMaskImageData, type Layer, type Psd } from 'ag-psd'
import type { TextPlace } from '~/modules/photos/importing/placeTexts'
import { boxAround, flattenLayers } from '~/modules/photos/model/layerTree'
import { type LayerEffects, newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { placedPath } from '~/modules/photos/paths/layerPaths'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { adjustmentOf, isOnlyInPart } from './psdAdjustments'
import { blendModeOf, colorOf } from './psdColors'
import { effectsOf } from './psdEffects'
import { inEightBits, maskToPlanes, type Pixels, readPsdLayerMask } from './psdPixels'
import { pageArea, renderPsdFillLayer, strokeOf, vectorMaskArea } from './psdShapes'
import { canWrite, psdTextToFrame } from './psdTexts'

/** What could not come along as it was, by kind, with the names of the layers. */
export const lossKinds = ['effects', 'adjustment', 'partly', 'blend', 'pattern', 'text', 'pixels'] as const
export type LossKind = (typeof lossKinds)[number]
/**
 * The extra word names the effect, the kind of adjustment or the blend mode; the other kinds of
 * loss have none.
 */
export type PsdLoss = { kind: LossKind; layer: string; what?: string }

export type PsdImportResult = {
  layers: PhotoLayer[]
  width: number
  height: number
  dpi: number
  /** Where texts stand, by their layers: only the page can measure them. */
  texts: Record<string, TextPlace>
  losses: PsdLoss[]
}

/**
 * Texts, losses and full are filled while the tree is built, so nested groups must get this same
 * object and not a copy.
 */
type Reading = {
  psd: Psd
  page: Box
  texts: PsdImportResult['texts']
  losses: PsdLoss[]
  /** Pictures that fill their box. */
  full: WeakSet<Layer>
  /** Stores a picture, and gives the name by which layers know it. */
  keep: (pixels: Pixels) => Promise<string>
  /**
   * Runs once for each layer, groups included, even if nothing is made of it; otherwise the
   * progress would stop short of 1.
   */
  onLayer: () => void
}

/**
 * Missing edges count as 0, which gives an empty box that contentOf takes for a layer without
 * pixels.
 */
const boxOf = ({ left = 0, top = 0, right = 0, bottom = 0 }: Layer): Box => ({
  x: left,
  y: top,
  width: right - left,
  height: bottom - top,
})

async function maskOf(layer: Layer, { keep, page }: Reading): Promise<PhotoLayer['psdLayerMask']> {
  const mask = readPsdLayerMask(layer)
  if (!mask) return undefined
  const pixels = getLayerMaskImageData(layer)
  const { around, ...own } = mask
  // The mask must cover the page and also parts of the layer beyond it, where the value around the
  // mask still applies.
  const room = boxAround([page, mask.bounds, boxOf(layer)])
  const drawn = maskToPlanes(pixels && inEightBits(pixels), { bounds: mask.bounds, around }, room)
  // The box comes after the mask's own values to replace their bounds, since the picture may have
  // been drawn over the larger room.
  return { ...own, src: await keep(drawn.pixels), bounds: drawn.box }
}

/** A layer of one colour or gradient, in the form of its mask or over all of the photo. */
function shapeOf(layer: Layer, { page, losses }: Reading): Partial<PhotoLayer> & { bounds: Box } {
  const { vectorFill, vectorMask, vectorStroke, name = '' } = layer
  const { color, gradient, isReplaced } = renderPsdFillLayer(vectorFill)
  if (isReplaced) losses.push({ kind: 'pattern', layer: name })
  const whole = pageArea(page.width, page.height)
  // Without an active vector mask, the colour fills the whole page.
  const { commands, fillRule } = vectorMask && !vectorMask.disable ? vectorMaskArea(vectorMask, whole) : whole
  // A shape whose fill is switched off has no colour, and its gradient is left out below for the
  // same reason.
  const fillColor = vectorStroke?.fillEnabled === false ? null : color
  return {
    type: 'path',
    ...placedPath(commands, { fillRule, fillColor, ...strokeOf(layer) }),
    ...(gradient && fillColor && { effects: { gradientOverlay: gradient } }),
  }
}

/** Lets a layer show only within its vector mask. What both have in common belongs to the frame. */
function inVectorMask(made: PhotoLayer, { vectorMask }: Layer, { page }: Reading): PhotoLayer {
  if (!vectorMask || vectorMask.disable) return made
  const { commands, fillRule } = vectorMaskArea(vectorMask, pageArea(page.width, page.height))
  if (commands.length === 0) return made
  // These belong to the frame and must not stay on the inner layer as well: an opacity of 0.5 on
  // both would show as 0.25.
  const { effects, opacity, paintOpacity, blendMode, clippingMask, visible, psdLayerMask, name, locked, ...inner } =
    made
  const look = { fillRule, fillColor: [255, 255, 255] as [number, number, number], strokeColor: null, strokeWidth: 0 }
  const { bounds, pathData } = placedPath(commands, look)
  const plain = { ...inner, name, visible: true, opacity: 1, blendMode: 'normal' as const }
  // A group hands its children straight to the frame, which takes its place; another kind of layer
  // becomes the only child.
  return newLayer(name, bounds, {
    type: 'path',
    pathData,
    isMaskFrame: true,
    effects,
    opacity,
    ...(paintOpacity !== undefined && { paintOpacity }),
    blendMode,
    clippingMask,
    visible,
    locked,
    ...(psdLayerMask && { psdLayerMask }),
    children: made.type === 'group' ? (made.children ?? []) : [plain],
  })
}

/** Nothing of it can be seen through. */
const isFull = ({ data }: Pixels) => {
  // Alpha is the fourth of the four bytes of each pixel, and one that is not 255 settles the
  // matter.
  for (let at = 3; at < data.length; at += 4) if (data[at] !== 255) return false
  return true
}

/**
 * The order of the checks matters: a text that cannot be written falls through to its fill or its
 * pixels. Without a result, layerOf leaves the layer out.
 */
async function contentOf(layer: Layer, reading: Reading): Promise<(Partial<PhotoLayer> & { bounds: Box }) | undefined> {
  const { page, texts, losses, keep } = reading
  const { name = '', children, adjustment } = layer
  if (children) {
    const inner = await readAll(children, reading)
    // An empty group stays in the tree and gets a box of one pixel, as there is nothing to
    // measure.
    const bounds = inner.length > 0 ? boxAround(inner.map((one) => one.bounds)) : { x: 0, y: 0, width: 1, height: 1 }
    return { type: 'group', bounds, children: inner }
  }
  if (adjustment) {
    const found = adjustmentOf(adjustment)
    if (!found) losses.push({ kind: 'adjustment', layer: name, what: adjustment.type })
    else if (isOnlyInPart(adjustment)) losses.push({ kind: 'partly', layer: name })
    // An unknown adjustment is noted above and gives nothing; a known one acts on the whole page.
    return found && { type: 'adjustment-layer', bounds: page, adjustmentType: found.type, adjustments: [found] }
  }
  if (canWrite(layer) && layer.text) {
    const { textData, place } = psdTextToFrame(layer.text)
    // The id is made here because the place of the text is stored under it, and readPsdLayers
    // later looks for it in the tree.
    const id = crypto.randomUUID()
    texts[id] = place
    return { id, type: 'text', bounds: boxOf(layer), textData }
  }
  if (layer.vectorFill) return shapeOf(layer, reading)
  // Words that reach this point survive at best as pixels, so they are reported as no longer
  // editable.
  if (layer.text?.text.trim()) losses.push({ kind: 'text', layer: name })
  const bounds = boxOf(layer)
  if (bounds.width <= 0 || bounds.height <= 0) return undefined
  // One unreadable layer is noted and left out, and the rest of the file still comes along. A
  // failure to store its picture is caught here too.
  try {
    const found = getLayerImageData(layer)
    if (!found) return undefined
    const pixels = inEightBits(found)
    // Only strokes need to know whether the box is the outline, so the walk over all pixels is
    // spared for other layers.
    if (layer.effects?.stroke && isFull(pixels)) reading.full.add(layer)
    return { type: 'raster-layer', bounds, src: await keep(pixels) }
  } catch (error) {
    console.warn('The pixels of a layer could not be read:', error)
    losses.push({ kind: 'pixels', layer: name })
    return undefined
  }
}

/** A layer's own paint may be faded within its effects. A gradient of its own is drawn as one of them, and faded by itself. */
function fadedPaint(share: number, { effects: own, pathData }: Partial<PhotoLayer>, effects: LayerEffects) {
  // An overlay among the effects covers the layer's own gradient, so then only the paint needs to
  // fade.
  const gradient = effects.gradientOverlay ? undefined : own?.gradientOverlay
  if (!gradient) return { paintOpacity: share, effects: { ...own, ...effects } }
  // The share goes into the stops themselves: an alpha of 0.8 at a share of 0.5 becomes 0.4.
  const stops = gradient.stops.map((stop) => ({ ...stop, a: (stop.a ?? 1) * share }))
  // Beneath it lies a plain colour, which only stands for its form.
  return {
    paintOpacity: pathData?.strokeColor ? share : 0,
    effects: { ...own, ...effects, gradientOverlay: { ...gradient, stops } },
  }
}

async function layerOf(layer: Layer, reading: Reading): Promise<PhotoLayer | undefined> {
  const { losses, psd } = reading
  const { name = '', hidden, clipping, opacity = 1, fillOpacity = 1 } = layer
  const content = await contentOf(layer, reading)
  const psdLayerMask = content && (await maskOf(layer, reading))
  reading.onLayer()
  // What is read is not needed again, and a file may hold more than fits into the memory.
  delete layer.rawData
  if (!content) return undefined
  const { blendMode, isExact } = blendModeOf(layer.blendMode)
  if (!isExact) losses.push({ kind: 'blend', layer: name, what: layer.blendMode })
  // A stroke can follow a vector mask, or the box of a picture that fills it. A layer mask may cut
  // into that box, so the box no longer serves as outline.
  const hasOutline = layer.vectorMask ? !layer.vectorMask.disable : reading.full.has(layer) && !psdLayerMask
  const { effects, lost } = effectsOf(layer, { globalAngle: psd.imageResources?.globalAngle }, hasOutline)
  for (const what of lost) losses.push({ kind: 'effects', layer: name, what })
  const { bounds, ...own } = content
  // Without effects both opacities are multiplied: 0.8 and 0.5 give 0.4. With effects only the
  // paint fades and they keep their strength. The faded paint brings effects of its own and must
  // therefore come after the plain ones.
  const made = newLayer(name, bounds, {
    ...own,
    visible: !hidden,
    opacity: effects ? opacity : opacity * fillOpacity,
    blendMode,
    ...(clipping && { clippingMask: true }),
    ...(layer.protected?.all && { locked: true }),
    ...((effects ?? own.effects) && { effects: { ...own.effects, ...effects } }),
    ...(effects && fillOpacity < 1 && fadedPaint(fillOpacity, own, effects)),
    ...(psdLayerMask && { psdLayerMask }),
  })
  // A fill layer has its vector mask as its form already; a frame would apply it twice.
  return layer.vectorFill ? made : inVectorMask(made, layer, reading)
}

/** An artboard shows nothing beyond its edges, and has a ground. */
function asArtboard(group: PhotoLayer, { artboard }: Layer): PhotoLayer {
  if (!artboard) return group
  const { left, top, right, bottom } = artboard.rect
  // The edges of the artboard replace the box that contentOf drew around its children, which may
  // be larger or smaller.
  const bounds = { x: left, y: top, width: right - left, height: bottom - top }
  const shapeData = { kind: 'rectangle', fillColor: colorOf(artboard.color), strokeColor: null, strokeWidth: 0 }
  const isClear = artboard.backgroundType === 3
  const white: PhotoLayer['shapeData'] = { ...shapeData, fillColor: [255, 255, 255] }
  const ground = newLayer(group.name, bounds, { type: 'shape', shapeData: artboard.color ? shapeData : white })
  // The topmost layer comes first, so the ground goes to the end, beneath all others.
  const children = [...(group.children ?? []), ...(isClear ? [] : [ground])]
  return { ...group, type: 'shape', bounds, shapeData: white, isMaskFrame: true, children }
}

/** Files count from the lowest layer, photos from the topmost. */
async function readAll(layers: Layer[], reading: Reading): Promise<PhotoLayer[]> {
  const made: PhotoLayer[] = []
  // Each level of the tree is turned round by its own call. Waiting for one layer before the next
  // keeps the losses in order and avoids packing several pictures at once.
  for (const layer of layers.toReversed()) {
    const one = await layerOf(layer, reading)
    if (one) made.push(asArtboard(one, layer))
  }
  return made
}

/**
 * Groups count as well as what they hold, just as onLayer is called: a group of two layers makes
 * 3.
 */
const countOf = (layers: Layer[] = []): number => layers.reduce((sum, { children }) => sum + 1 + countOf(children), 0)

/** A file without layers that can be read still holds the picture, which becomes one of that name. */
async function flatLayers(psd: Psd, name: string, { keep, page }: Reading): Promise<PhotoLayer[]> {
  // Only an explicit false says that the picture was never drawn; a file without the entry is
  // tried.
  const isDrawn = psd.imageResources?.versionInfo?.hasRealMergedData !== false
  const picture = isDrawn && getCompositeImageData(psd)
  return picture ? [newLayer(name, page, { type: 'raster-layer', src: await keep(inEightBits(picture)) })] : []
}

/** The layers of a file as photos have them, one after the other. */
export async function readPsdLayers(
  psd: Psd,
  keep: Reading['keep'],
  onProgress: (share: number) => void = () => undefined,
  name = '',
): Promise<PsdImportResult> {
  const { width, height, imageResources } = psd
  const { horizontalResolution = 72, horizontalResolutionUnit } = imageResources?.resolutionInfo ?? {}
  const count = countOf(psd.children)
  let done = 0
  // A file without layers has a count of 0, but then this is not called and nothing is divided by
  // it.
  const onLayer = () => onProgress(++done / count)
  const reading: Reading = {
    psd,
    page: { x: 0, y: 0, width, height },
    texts: {},
    losses: [],
    full: new WeakSet(),
    keep,
    onLayer,
  }
  const found = await readAll(psd.children ?? [], reading)
  const layers = found.length > 0 ? found : await flatLayers(psd, name, reading)
  // A text may have been read and yet not stand in the finished tree, so places without a layer
  // are dropped.
  const ids = new Set(flattenLayers(layers).map(({ id }) => id))
  // Pixels per centimetre become pixels per inch: 118.11 * 2.54 gives 300. A result of 0 is
  // replaced by 72 below.
  const dpi = Math.round(horizontalResolution * (horizontalResolutionUnit === 'PPCM' ? 2.54 : 1))
  const texts = Object.fromEntries(Object.entries(reading.texts).filter(([id]) => ids.has(id)))
  return { layers, width, height, dpi: dpi || 72, texts, losses: reading.losses }
}
