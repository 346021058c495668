import { artworksOf } from '~/modules/photos/model/fitted'
import { clearPixel, whitePixel } from '~/modules/photos/model/painted'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { translations } from '~/packages/core/translations'
import {
  isPixelFile,
  keepPixels,
  readPixels,
  sendPixels,
  smallCopyOf,
  smallWidth,
  uploadLayerPixels,
  waitingPixels,
} from './pixelFiles'
import { packPixels, unpackPixels } from './pictureWork'

const notRead = (name: string) =>
  translations.t(
    'photos:save.notRead',
    'Could not read the pixels for layer "{{name}}" — save stopped so its artwork is not lost. Please try again.',
    { name },
  )
const notSaved = (name: string) =>
  translations.t(
    'photos:save.notSaved',
    'Could not save the pixels for layer "{{name}}" — save stopped so its artwork is not lost. Please try again.',
    { name },
  )

const smallCopies = new Map<string, Promise<void>>()

/** Beside a large picture. Without it the photo only opens more slowly. */
function storeSmallCopy(src: string): Promise<void> {
  const address = smallCopyOf(src)
  if (!address) return Promise.resolve()
  const make = async () => {
    const { image } = await unpackPixels(src, smallWidth)
    await sendPixels(address, await packPixels(image, 'image/webp', 0.9))
    if (image instanceof ImageBitmap) image.close()
  }
  const work =
    smallCopies.get(address) ??
    make().catch((error: unknown) => {
      smallCopies.delete(address)
      console.warn('[photoSave] No small copy of a picture could be made:', error)
    })
  smallCopies.set(address, work)
  return work
}

/** The address under which a layer's pixels last. */
async function storedSource(src: string, name: string, workspaceId: string): Promise<string> {
  if (isPixelFile(src)) {
    const waiting = await waitingPixels(src).catch(() => {
      throw new Error(notRead(name))
    })
    if (!waiting) return src
    await storeSmallCopy(src)
    if (!(await uploadLayerPixels(waiting, src))) throw new Error(notSaved(name))
    return src
  }
  // A single pixel is shorter than the name of a file.
  if (src === clearPixel || src === whitePixel) return src
  const isLive = src.startsWith('blob:')
  if (!isLive && !src.startsWith('data:')) return src
  const pixels = await readPixels(src).catch(() => undefined)
  if (!pixels) {
    if (isLive) throw new Error(notRead(name))
    return src
  }
  const stored = await uploadLayerPixels(pixels, await keepPixels(pixels, workspaceId))
  if (stored || !isLive) return stored ?? src
  return dataUrlOf(pixels).catch(() => {
    throw new Error(notSaved(name))
  })
}

/** Stores all pixels that only this browser has, and names in each layer where they lie. Fails before any would be lost. */
export async function persistLayerPixels(layers: PhotoLayer[], workspaceId: string): Promise<PhotoLayer[]> {
  return Promise.all(
    layers.map(async (layer) => {
      const children = layer.children && (await persistLayerPixels(layer.children, workspaceId))
      const src = layer.src && (await storedSource(layer.src, layer.name, workspaceId))
      const { psdLayerMask, painted, effects, fitted } = layer
      const store = (address: string) => storedSource(address, layer.name, workspaceId)
      const tiles = await Promise.all(
        Object.entries(painted?.tiles ?? {}).map(async ([key, address]) => [key, await store(address)] as const),
      )
      const brushed = await Promise.all(
        (effects?.effectsBrush?.stack ?? []).map(async (item) => ({
          ...item,
          ...(item.maskDataUrl && { maskDataUrl: await store(item.maskDataUrl) }),
        })),
      )
      // Their names are for good, whether they have been sent or not.
      await Promise.all(fitted ? artworksOf(fitted).map((artwork) => store(artwork.src)) : [])
      const maskSrc = psdLayerMask?.src && (await storedSource(psdLayerMask.src, layer.name, workspaceId))
      return {
        ...layer,
        ...(children && { children }),
        ...(src && { src }),
        ...(painted && { painted: { ...painted, tiles: Object.fromEntries(tiles) } }),
        ...(effects?.effectsBrush && {
          effects: { ...effects, effectsBrush: { ...effects.effectsBrush, stack: brushed } },
        }),
        ...(maskSrc && { psdLayerMask: { ...psdLayerMask, enabled: psdLayerMask?.enabled ?? true, src: maskSrc } }),
      }
    }),
  )
}
