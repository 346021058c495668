/*
 * Turns the path under the pen into a selection, a shape layer or a mask. Each act ends the
 * drawing first, then makes its result, empties the pen and lets keepPen record the former state,
 * so that going back brings the path up again. Selections and masks share drawArea, which paints
 * the inside of the path in white; the shape is built from the path's own commands. The calls to
 * runLive and settle enclose the change, and the tool or tab is switched last.
 */
import { addLayers, changeChosen } from '~/modules/photos/document/layerCommands'
import { commonPixels } from '~/modules/photos/compositor/layerPaintBounds'
import { rgbOf } from '~/modules/photos/model/layerColors'
import { newLayer } from '~/modules/photos/model/photoLayer'
import { placedPath } from '~/modules/photos/paths/layerPaths'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import { packPixels } from '~/modules/photos/pixels/pictureWork'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { select } from '~/modules/photos/selections/selectionCommands'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { drawnBounds } from '~/shared/drawing/vectors/paths/pathBoxes'
import { commandsToPathString } from '~/shared/drawing/vectors/paths/pathCommands'
import { showToast } from '~/shared/ui/showToast'
import { commandsOf, emptyPen, endPath, keepPen, penPaths, shapeInHand } from './pen'

const { t } = translations

/** What lies in the path, as a picture that shows it in white. Areas in others are holes. */
function drawArea(editor: PhotoEditor): { canvas: HTMLCanvasElement; box: Box } | undefined {
  const { width, height } = editor.photo.content.get()
  const commands = commandsOf(penPaths(editor))
  const bounds = drawnBounds(commands)
  // The area is cut to the photo. When nothing is left there is no picture, and the callers tell
  // so instead of going on.
  const box = bounds && commonPixels(bounds, { x: 0, y: 0, width, height })
  if (!box) return undefined
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: box.width, height: box.height })
  const context = canvas.getContext('2d')
  if (!context) return undefined
  // The canvas is no larger than the box, so photo coordinates are shifted: with a box that starts
  // at 40, a point at 50 lands in column 10.
  context.translate(-box.x, -box.y)
  context.fillStyle = '#ffffff'
  // A shape in hand keeps its own fill rule, so its holes stay as they are on the layer. Drawn
  // paths use even-odd.
  context.fill(new Path2D(commandsToPathString(commands)), shapeInHand(editor)?.pathData?.fillRule ?? 'evenodd')
  return { canvas, box }
}

const tellEmpty = () =>
  showToast({ kind: 'info', title: t('photos:pen.outside', 'The path does not enclose any of the photo') })

/** Selects what lies in the path. */
export async function selectPath(editor: PhotoEditor): Promise<void> {
  const { photo, pen, tool, toolOptions } = editor
  // This comes before the area is drawn, as it drops paths of a single point and stops the
  // drawing.
  endPath(editor)
  const area = drawArea(editor)
  if (!area) return tellEmpty()
  const image = await createImageBitmap(area.canvas)
  const before = pen.get()
  // Both are one step.
  photo.runLive({ label: text('photos:step.select', 'Selection'), layers: photo.content.get().layers }, new Set())
  // The pen has to be empty before keepPen runs, because that reads the later state from the
  // editor and does nothing if drawn is still the same array.
  pen.set(emptyPen)
  keepPen(editor, before)
  await select(editor, { by: 'opacity', image, box: area.box, mode: toolOptions.get().selectionMode }, [image])
  photo.settle()
  tool.set('lasso')
}

/** Makes a layer of the path, in the colour in hand. */
export function pathToShape(editor: PhotoEditor): void {
  const { photo, pen, colors } = editor
  endPath(editor)
  const before = pen.get()
  if (before.drawn.length === 0) return
  const color = rgbOf(colors.get().front)
  // One closed path is enough to fill the whole layer with the colour. If all are open, they get a
  // line instead.
  const isArea = before.drawn.some(({ closed }) => closed)
  const { width, height } = photo.content.get()
  // The line is a 200th of the shorter side, but at least 2: a photo of 4000 by 3000 gives 15, one
  // of 200 by 200 gives 2.
  const look = isArea
    ? { fillColor: color, strokeColor: null, strokeWidth: 0 }
    : { fillColor: null, strokeColor: color, strokeWidth: Math.max(2, Math.round(Math.min(width, height) / 200)) }
  const { bounds, pathData } = placedPath(commandsOf(before.drawn), { ...look, fillRule: 'evenodd' })
  const layer = newLayer(t('photos:pen.path', 'Path'), bounds, { type: 'path', pathData })
  const [above] = photo.chosen.get()
  photo.runLive(addLayers(photo.content.get(), [layer], above), new Set([layer.id]))
  pen.set(emptyPen)
  // Recorded between runLive and settle, so the new layer and the emptied pen go back together.
  keepPen(editor, before, text('photos:step.add', 'Add layer'))
  photo.settle()
  editor.tab.set('properties')
}

/** The chosen layers show only within the path. */
export async function maskByPath(editor: PhotoEditor): Promise<void> {
  const { photo, pen } = editor
  endPath(editor)
  const ids = photo.chosen.get()
  if (ids.size === 0) {
    showToast({ kind: 'info', title: t('photos:mask.choose', 'Choose the layer to mask') })
    return
  }
  // The area must be drawn while the pen still holds the path, thus before it is emptied below.
  const area = drawArea(editor)
  if (!area) return tellEmpty()
  const src = await keepPixels(await packPixels(area.canvas), photo.workspaceId)
  // Read after the picture is stored, so going back restores the pen as it was just before it was
  // emptied.
  const before = pen.get()
  const psdLayerMask = { enabled: true, src, bounds: area.box }
  const label = text('photos:step.mask', 'Mask')
  // All chosen layers get the same mask, in place of one they may have had.
  photo.runLive(
    changeChosen(photo.content.get(), ids, label, (layer) => ({ ...layer, psdLayerMask })),
    ids,
  )
  pen.set(emptyPen)
  keepPen(editor, before, label)
  photo.settle()
  editor.tool.set('move')
}
