import { drawBlurred } from '~/modules/photos/compositor/filters'
import { generatePicture } from '~/modules/photos/products/generatePicture'
import { uploadMockupReference } from '~/modules/photos/products/mockupReferences'
import { packPixels } from '~/modules/photos/pixels/pictureWork'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { startResult } from './photoResults'
import { canvasOf, keepPatch, readSelectedPart, type SelectedPart } from './smartRemove'

const ratios = { '1:1': 1, '4:3': 4 / 3, '3:4': 3 / 4, '16:9': 16 / 9, '9:16': 9 / 16 }

/** The form that a provider offers and that is nearest. */
export function aspectRatioOf(width: number, height: number): string {
  const wanted = Math.log(width / height)
  const apart = ([, ratio]: [string, number]) => Math.abs(Math.log(ratio) - wanted)
  const [best = '1:1'] = Object.entries(ratios).toSorted((one, other) => apart(one) - apart(other))[0] ?? []
  return best
}

/** The part as a provider sees it: what it is to fill in is white. */
function markedPart({ canvas, mask }: SelectedPart): HTMLCanvasElement {
  const marked = canvasOf(canvas.width, canvas.height)
  const white = canvasOf(canvas.width, canvas.height)
  const context = white.getContext('2d')
  if (context) {
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, white.width, white.height)
    context.globalCompositeOperation = 'destination-in'
    context.drawImage(mask, 0, 0)
  }
  marked.getContext('2d')?.drawImage(canvas, 0, 0)
  marked.getContext('2d')?.drawImage(white, 0, 0)
  return marked
}

/** As it never fits to the pixel, its edge is so soft. */
const soft = 4

/** Fills what is selected with what the words say, on a layer of its own. */
export async function inpaintSelected(editor: PhotoEditor, prompt: string): Promise<void> {
  const { t } = translations
  const mark = editor.selection.get()
  if (!mark) {
    showToast({ kind: 'info', title: t('photos:results.selectPlace', 'Select where it belongs') })
    return
  }
  const reading = readSelectedPart(editor, mark, Math.max(48, 0.4 * Math.max(mark.bounds.width, mark.bounds.height)))
  await startResult(editor, {
    kind: 'inpaint',
    prompt,
    isPlaced: true,
    work: () => async (signal, note) => {
      const selected = await reading
      const { canvas, mask } = selected
      const reference = await uploadMockupReference(markedPart(selected), editor.photo.workspaceId, 'inpaint', true)
      const image = await generatePicture(
        {
          prompt: `The same picture as the reference, with its white area filled in by: ${prompt}. Keep everything else as it is: framing, perspective, light and colors.`,
          aspect_ratio: aspectRatioOf(canvas.width, canvas.height),
          reference_images: reference ? [reference] : undefined,
        },
        signal,
        note,
      )
      const { part, scale } = selected
      const at = {
        x: Math.max(0, Math.floor((mark.bounds.x - part.x) * scale) - soft),
        y: Math.max(0, Math.floor((mark.bounds.y - part.y) * scale) - soft),
        width: Math.ceil(mark.bounds.width * scale) + 2 * soft,
        height: Math.ceil(mark.bounds.height * scale) + 2 * soft,
      }
      const patch = canvasOf(at.width, at.height)
      const context = patch.getContext('2d')
      context?.drawImage(image, -at.x, -at.y, canvas.width, canvas.height)
      if (context) {
        context.globalCompositeOperation = 'destination-in'
        drawBlurred(context, mask, soft / 2, -at.x, -at.y)
      }
      return keepPatch(editor, selected, await packPixels(patch), at)
    },
  })
}
