import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { SelectionMark } from '~/modules/photos/desk/deskOrders'
import { findLayer } from '~/modules/photos/model/layerTree'
import type { Quad } from '~/modules/photos/model/fitted'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { selectPath } from '~/modules/photos/pen/pathActs'
import { hasPixels, openLayer } from '~/modules/photos/painting/openLayer'
import { readPixels } from '~/modules/photos/pixels/pixelFiles'
import { shownOver } from '~/modules/photos/results/photoResults'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { layerUnderSelection } from '~/modules/photos/selections/selectionActs'
import { selectionAsMask } from '~/modules/photos/selections/selectionAsMask'
import { toolSlots, toolsOf } from '~/modules/photos/tools/toolLayout'
import { translations } from '~/packages/core/translations'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import { showToast } from '~/shared/ui/showToast'
import { analysisSide, type DetectedSurface, detectMockupScreen } from './detectSurface'
import { askForSurface } from './askSurface'
import { chooseArtwork, cornersFor, firstLook } from './fittingCommands'
import { type OpenFitting, renderGround } from './openFitting'

const { t } = translations

/** The layer that a design is to lie on: that of the selection, else the one in hand, else what is seen in its middle. */
function baseLayer(editor: PhotoEditor, { bounds }: SelectionMark): PhotoLayer | undefined {
  const { photo, painter, fitting, wandClick } = editor
  const { layers } = photo.content.get()
  const [chosen] = photo.isFirstChoice() ? [] : photo.chosen.get()
  const known = layerUnderSelection(editor) ?? findLayer(layers, fitting.get()?.baseId ?? chosen)
  if (known) return known
  const solid = layers.filter(({ blendMode, opacity }) => blendMode === 'normal' && opacity === 1)
  const at = wandClick.get()?.at ?? { x: bounds.x + bounds.width / 2, y: bounds.y + bounds.height / 2 }
  return painter.get()?.layerAt(solid, at.x, at.y)
}

/** A part of a picture of the whole photo, as large as surfaces are looked at. */
function partOf(image: CanvasImageSource & { width: number }, photoWidth: number, { x, y, width, height }: Box) {
  const scale = Math.min(1, analysisSide / Math.max(width, height))
  const canvas = document.createElement('canvas')
  Object.assign(canvas, {
    width: Math.max(1, Math.round(width * scale)),
    height: Math.max(1, Math.round(height * scale)),
  })
  const context = canvas.getContext('2d', { willReadFrequently: true })
  const own = image.width / photoWidth
  context?.drawImage(image, x * own, y * own, width * own, height * own, 0, 0, canvas.width, canvas.height)
  return context
}

/** What is selected of the photo, cut out. */
function cutSelectionFromCanvas(
  canvas: HTMLCanvasElement,
  photoWidth: number,
  bounds: Box,
  selection: ImageBitmap,
): PixelBuffer | undefined {
  const context = partOf(canvas, photoWidth, bounds)
  const mask = partOf(selection, bounds.width, { x: 0, y: 0, width: bounds.width, height: bounds.height })
  if (!context || !mask) return undefined
  const { width, height } = context.canvas
  const { data } = context.getImageData(0, 0, width, height)
  const strengths = mask.getImageData(0, 0, width, height).data
  for (let at = 3; at < data.length; at += 4) data[at] = Math.min(data[at] ?? 0, strengths[at] ?? 0)
  return new PixelBuffer(width, height, data)
}

/** With which a surface is marked, as they are called here. */
const surfaceTools = toolSlots
  .flatMap(toolsOf)
  .filter(({ id }) => id === 'marquee-rect' || id === 'magic-wand' || id === 'quick-select' || id === 'pen')

const refuse = (title: string) => showToast({ kind: 'error', title })

/** The selection as a mask, with an edge as fine as that of the layer below. */
async function limitOf(editor: PhotoEditor, base: PhotoLayer): Promise<PhotoLayer['psdLayerMask']> {
  const isForLayer = hasPixels(base)
  if (isForLayer) await editor.photo.strokes.take(() => openLayer(editor, base))
  return selectionAsMask(editor, isForLayer, true)
}

export const statusOf = ({ objectLabel, confidence }: DetectedSurface): string =>
  t('photos:fitting.status', '{{name}} · {{percent}}% fit', {
    name: t(objectLabel.key, objectLabel.english),
    percent: Math.round(confidence * 100),
  })

/** A provider may see the corners better. Who has moved them meanwhile knows best. */
async function improveCorners(editor: PhotoEditor, canvas: HTMLCanvasElement, bounds: Box, found: Quad): Promise<void> {
  const { fitting, photo } = editor
  const better = await askForSurface(canvas, photo.content.get().width, bounds).catch((error: unknown) => {
    console.warn('No provider has looked at the surface:', error)
  })
  const now = fitting.get()
  if (!better || now?.surface !== found) return
  fitting.set({ ...now, surface: better, corners: cornersFor({ ...now, surface: better }, now.artwork) })
}

/** Finds the surface that is selected, and lays the design in hand on it. Tells why where it can't. */
export async function fitArtworkToSurface(editor: PhotoEditor, canAsk = false): Promise<DetectedSurface | undefined> {
  const { photo, selection, tool, fitting, pen } = editor
  // What the pen has just enclosed is meant, and no longer what was selected before.
  if (pen.get().drawn.some(({ closed }) => closed)) await selectPath(editor)
  const mark = selection.get()
  if (!mark) {
    const names = surfaceTools.map(({ label }) => t(label.key, label.english))
    const list = new Intl.ListFormat(translations.language, { type: 'disjunction' })
    refuse(
      t('photos:fitting.selectFirst', 'Select a surface first with one of these: {{tools}}', {
        tools: list.format(names),
      }),
    )
    return undefined
  }
  const base = baseLayer(editor, mark)
  if (!base) {
    refuse(t('editor:photoEditor.chooseABasePhotoLayerFirst', 'Choose a base photo layer first'))
    return undefined
  }
  const { bounds } = mark
  const baseId = shownOver(editor, base, bounds).id
  const canvas = await renderGround(editor, { layerId: fitting.get()?.layerId, baseId }).catch(() => undefined)
  if (!canvas) {
    refuse(t('editor:photoEditor.couldNotReadTheBasePhoto', 'Could not read the base photo layer'))
    return undefined
  }
  const limit = await limitOf(editor, base).catch(() => undefined)
  const mask = limit?.src && (await createImageBitmap(await readPixels(limit.src)))
  const region = mask && cutSelectionFromCanvas(canvas, photo.content.get().width, limit?.bounds ?? bounds, mask)
  if (!region) {
    refuse(t('editor:photoEditor.couldNotAnalyseTheSelectedSurface', 'Could not analyse the selected surface'))
    return undefined
  }
  const found = detectMockupScreen(region, limit?.bounds ?? bounds)
  if (!found) {
    refuse(t('editor:photoEditor.couldNotDetectAUsableSurface', 'Could not detect a usable surface'))
    return undefined
  }
  const { corners, projection, bulge } = found
  const open: OpenFitting = {
    opacity: 1,
    ...firstLook,
    // As it is by now: another design may have been chosen meanwhile, or this one applied.
    ...fitting.get(),
    baseId,
    projection,
    bulge,
    corners,
    surface: corners,
    limit: found.isBox ? undefined : limit,
    baseName: base.name || t('photos:fitting.basePhoto', 'Base photo'),
    status: statusOf(found),
  }
  fitting.set(open)
  if (open.artwork) chooseArtwork(editor, open.artwork)
  tool.set('mockup')
  openPanel('mockup')
  if (open.artwork)
    showToast({
      title: t(
        'editor:photoEditor.surfaceDetectedArtworkIsNowFitted',
        'Surface detected — artwork is now fitted to the selected region',
      ),
    })
  const isFlat = projection === 'plane' || projection === 'tube'
  if (canAsk && isFlat) void improveCorners(editor, canvas, bounds, corners)
  return found
}
