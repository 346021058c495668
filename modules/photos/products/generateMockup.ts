import { bitmapOf } from '~/modules/photos/painting/openLayer'
import type { Artwork } from '~/modules/photos/model/fitted'
import { packPixels, preparePixels } from '~/modules/photos/pixels/pictureWork'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import { type MadePicture, type PhotoResult, startResult } from '~/modules/photos/results/photoResults'
import { canvasOf } from '~/modules/photos/results/smartRemove'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { composeProduct } from './composeProduct'
import { generatePicture } from './generatePicture'
import { buildMockupPrompt, type Product, type SceneStyle } from './mockupPrompt'
import { uploadMockupReference } from './mockupReferences'
import { type Framing, frameProductImage } from './scenes'

export type MockupWish = {
  product: Product
  style: SceneStyle
  framing: Framing
  name: string
  artwork?: Artwork
  /** How the list names it. */
  label: string
  isConnected: boolean
}

/** One layer alone, in its own size, as something to be put on a product. */
export async function renderLayerAlone(editor: PhotoEditor, id: string): Promise<Artwork | undefined> {
  const { photo } = editor
  const { width, height } = photo.content.get()
  const layer = editor.chosenLayers().find((one) => one.id === id)
  if (!layer) return undefined
  const alone = { ...layer, visible: true, opacity: 1, blendMode: 'normal' as const, clippingMask: undefined }
  const canvas = await renderPhoto([alone], width, height, 1536, layer.bounds)
  const src = await keepPixels(await packPixels(canvas), photo.workspaceId)
  return { name: layer.name, src, width: canvas.width, height: canvas.height }
}

async function keepPicture(editor: PhotoEditor, canvas: HTMLCanvasElement, isComposed: boolean): Promise<MadePicture> {
  const { width, height } = canvas
  const packed = await packPixels(canvas, 'image/jpeg', 0.92)
  const src = await keepPixels(packed, editor.photo.workspaceId)
  preparePixels(src, packed)
  const small = canvasOf(480, (480 * height) / width)
  small.getContext('2d')?.drawImage(canvas, 0, 0, small.width, small.height)
  return { src, width, height, imageUrl: small.toDataURL('image/jpeg', 0.85), isComposed }
}

/** Has a picture of a product made, with the design on it. */
export async function generateMockup(editor: PhotoEditor, wish: MockupWish): Promise<PhotoResult | undefined> {
  const { product, style, framing, name, artwork, label, isConnected } = wish
  const made = await startResult(editor, {
    kind: 'mockup',
    prompt: label,
    work: (attempt) => async (signal, note) => {
      if (!isConnected) {
        note('running')
        const canvas = await composeProduct({ product, style, framing, artwork, seed: attempt })
        return keepPicture(editor, canvas, true)
      }
      const reference = artwork && (await readReference(artwork, editor.photo.workspaceId))
      const image = await generatePicture(
        {
          prompt: buildMockupPrompt(product, style, name || artwork?.name),
          aspect_ratio: '1:1',
          reference_images: reference ? [reference] : undefined,
        },
        signal,
        note,
      )
      // All of what was made is seen, unless it is to be nearer.
      const canvas = canvasOf(image.width, image.height)
      canvas.getContext('2d')?.drawImage(image, 0, 0)
      const isNear = framing === 'close-up'
      return keepPicture(editor, isNear ? frameProductImage(image, image.width, image.height, framing) : canvas, false)
    },
  })
  const { t } = translations
  if (made) showToast({ title: t('editor:aiMockup.toastGenerated', 'Mockup generated!') })
  return made
}

async function readReference({ src }: Artwork, workspaceId: string): Promise<string | undefined> {
  const image = await bitmapOf(src)
  const canvas = canvasOf(image.width, image.height)
  canvas.getContext('2d')?.drawImage(image, 0, 0)
  return uploadMockupReference(canvas, workspaceId, 'design')
}
