import { cutOut } from '~/modules/create/services/background/cutOut'
import { packPixels } from '~/modules/photos/pixels/pictureWork'
import { keepPixels, uploadLayerPixels } from '~/modules/photos/pixels/pixelFiles'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { lookAtPhoto } from './seenPixels'
import { select } from './selectionCommands'

/** The service sees no more of a photo than this many pixels along its longer side. */
const longest = 1600

/** The photo without its background, by the configured service; nothing where there is none. */
async function cutOutPhoto({ photo }: PhotoEditor): Promise<ImageBitmap | undefined> {
  const { layers, width, height } = photo.content.get()
  const canvas = await renderPhoto(layers, width, height, longest)
  try {
    // The service is given files that are stored. This one goes by itself, as nothing names it.
    const picture = await packPixels(canvas, 'image/jpeg', 0.9)
    const address = await uploadLayerPixels(picture, await keepPixels(picture, photo.workspaceId))
    if (!address) return undefined
    const cut = await cutOut(
      resolveMediaSrc(address),
      () => undefined,
      () => false,
    )
    return await createImageBitmap(cut)
  } catch (error) {
    console.warn('No service has cut out the photo; it is done here:', error)
    return undefined
  }
}

/** Selects what the photo is about. */
export async function selectSubject(editor: PhotoEditor): Promise<void> {
  const { selectionMode: mode } = editor.toolOptions.get()
  const image = await cutOutPhoto(editor)
  const order = { by: 'subject', mode, cutOut: image } as const
  await select(editor, order, image ? [image] : [], image ? undefined : () => lookAtPhoto(editor))
}
