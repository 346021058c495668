import type { SelectionMark } from '~/modules/photos/desk/deskOrders'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { clippedTo, layersDownFrom } from '~/modules/photos/model/layerTree'
import { holdsOnlyPaint } from '~/modules/photos/painting/openLayer'
import { askWorker, type HearShare } from '~/modules/photos/pixels/askWorker'
import { preparePixels } from '~/modules/photos/pixels/pictureWork'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import type { FillAnswer, FillOrder } from '~/modules/photos/retouching/retouchWorker'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { layerUnderSelection } from '~/modules/photos/selections/selectionActs'
import { translations } from '~/packages/core/translations'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import { showToast } from '~/shared/ui/showToast'
import { type MadePicture, startResult } from './photoResults'

/** What is selected with what lies around it, and the selection in the same size. */
export type SelectedPart = {
  canvas: HTMLCanvasElement
  mask: HTMLCanvasElement
  part: Box
  scale: number
  /** The layer whose colors it has: what is made of them lies right on it, below all that changes its colors. */
  above?: string
}

/** What is larger is worked on a little smaller, or it would take long. */
type Limits = { longest: number; selected: number }
const usual: Limits = { longest: 2600, selected: 400_000 }
/** What is filled from around it is to be as sharp as the photo. */
const fine: Limits = { longest: 3600, selected: 1_600_000 }

export const canvasOf = (width: number, height: number) => {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: Math.max(1, Math.round(width)), height: Math.max(1, Math.round(height)) })
  return canvas
}

/** The chosen picture, if all of the selection lies on it; else the photo as it is seen, also through an empty layer. */
function layersToFill(editor: PhotoEditor): { layers: PhotoLayer[]; above?: string } {
  const [chosen] = editor.chosenLayers()
  const { layers } = editor.photo.content.get()
  if (chosen && holdsOnlyPaint(chosen)) return { layers: layersDownFrom(layers, chosen.id), above: chosen.id }
  const layer = layerUnderSelection(editor)
  if (!layer || layer !== chosen) return { layers }
  const alone: PhotoLayer = { ...layer, visible: true, opacity: 1, blendMode: 'normal', clippingMask: undefined }
  return { layers: [...clippedTo(layers, layer.id), alone], above: layer.id }
}

/** Reads the selection with so much of its surroundings. */
export async function readSelectedPart(
  editor: PhotoEditor,
  mark: SelectionMark,
  margin: number,
  { longest, selected } = usual,
): Promise<SelectedPart> {
  const { photo, desk } = editor
  const { width, height } = photo.content.get()
  const { bounds } = mark
  const [x, y] = [Math.max(0, Math.floor(bounds.x - margin)), Math.max(0, Math.floor(bounds.y - margin))]
  const part = {
    x,
    y,
    width: Math.min(width, Math.ceil(bounds.x + bounds.width + margin)) - x,
    height: Math.min(height, Math.ceil(bounds.y + bounds.height + margin)) - y,
  }
  const smaller = Math.min(1, Math.sqrt(selected / (bounds.width * bounds.height)))
  const side = Math.min(longest, Math.max(part.width, part.height) * smaller)
  const { layers, above } = layersToFill(editor)
  // Both at once: the person may select something else before the picture is drawn.
  const [canvas, { mask: packed }] = await Promise.all([
    renderPhoto(layers, width, height, side, part),
    desk.ask({ kind: 'mask' }),
  ])
  const scale = canvas.width / part.width
  const mask = canvasOf(canvas.width, canvas.height)
  if (packed) {
    const { box } = packed
    const image = await createImageBitmap(packed.packed)
    const place = [(box.x - x) * scale, (box.y - y) * scale, box.width * scale, box.height * scale] as const
    mask.getContext('2d')?.drawImage(image, ...place)
  }
  return { canvas, mask, part, scale, above }
}

const shownSide = 480

/** How a patch looks in its place, small. */
function pictureOf({ canvas }: SelectedPart, patch: CanvasImageSource, at: Box): string {
  const scale = Math.min(1, shownSide / Math.max(canvas.width, canvas.height))
  const small = canvasOf(canvas.width * scale, canvas.height * scale)
  const context = small.getContext('2d')
  context?.drawImage(canvas, 0, 0, small.width, small.height)
  context?.drawImage(patch, at.x * scale, at.y * scale, at.width * scale, at.height * scale)
  return small.toDataURL('image/jpeg', 0.85)
}

/** Keeps what was made for a place of the selected part. */
export async function keepPatch(
  editor: PhotoEditor,
  selected: SelectedPart,
  packed: Blob,
  at: Box,
): Promise<MadePicture> {
  const { part, scale } = selected
  const src = await keepPixels(packed, editor.photo.workspaceId)
  preparePixels(src, packed)
  const box = {
    x: part.x + at.x / scale,
    y: part.y + at.y / scale,
    width: at.width / scale,
    height: at.height / scale,
  }
  return {
    src,
    width: at.width,
    height: at.height,
    box,
    above: selected.above,
    imageUrl: pictureOf(selected, await createImageBitmap(packed), at),
  }
}

/** Fills from around it, in a worker of its own: another one may be at work. */
async function fill(
  editor: PhotoEditor,
  selected: SelectedPart,
  seed: number,
  signal: AbortSignal,
  hear: HearShare,
): Promise<MadePicture> {
  const { ask, close } = askWorker<FillOrder, FillAnswer>(
    () => new Worker(new URL('../retouching/retouchWorker.ts', import.meta.url), { type: 'module' }),
  )
  signal.addEventListener('abort', close)
  try {
    const [image, mask] = await Promise.all([createImageBitmap(selected.canvas), createImageBitmap(selected.mask)])
    const { packed, box } = await ask({ image, mask, seed }, [image, mask], hear)
    if (!packed)
      throw new Error(translations.t('photos:results.nothingAround', 'There is nothing around it to fill it from'))
    return await keepPatch(editor, selected, packed, box)
  } finally {
    close()
  }
}

/** Lets what is around the selection go on where it was, on a layer of its own. */
export async function removeSelected(editor: PhotoEditor, label: string): Promise<void> {
  const { t } = translations
  const mark = editor.selection.get()
  if (!mark) {
    showToast({ kind: 'info', title: t('photos:results.selectFirst', 'Select what to remove') })
    return
  }
  const { width, height } = editor.photo.content.get()
  const { bounds } = mark
  // What lies around it has too little to fill it with.
  const isLarge = bounds.width * bounds.height > (width * height) / 6
  const side = Math.max(bounds.width, bounds.height)
  // Small things lie on large ones, whose lines are to be found.
  const reading = readSelectedPart(editor, mark, Math.max(160, Math.min(400, 1.5 * side), 0.6 * side), fine)
  const done = await startResult(editor, {
    kind: 'remove',
    prompt: t('photos:results.removed', 'Smart Remove — {{label}}', { label }),
    isPlaced: true,
    work: (attempt) => async (signal, note) => {
      const selected = await reading
      note('running')
      return fill(editor, selected, attempt, signal, (share) => note('running', share))
    },
  })
  if (!done) return
  showToast({
    id: 'smart-remove',
    title: t('photos:results.filled', 'Filled from what is around it'),
    text: isLarge
      ? t('photos:results.large', '{{width}} × {{height}} px is a large area, so parts of it may repeat', {
          width: bounds.width,
          height: bounds.height,
        })
      : undefined,
    action: {
      label: t('photos:results.again', 'Try again'),
      onClick: () => {
        // Both are there to be compared.
        openPanel('mockup')
        done.again()
      },
    },
  })
}
