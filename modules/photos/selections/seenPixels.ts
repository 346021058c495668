import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'

/** Larger photos are looked at in a smaller size: their selections are as fine as their pixels after that. */
const mostPixels = 6_500_000

const looked = new WeakMap<PhotoEditor, { layers: PhotoLayer[]; work: Promise<void> }>()

/** Gives the worker the photo as it is seen. Tools that go by colours ask for it when they are taken up. */
export function lookAtPhoto(editor: PhotoEditor): Promise<void> {
  const { photo, desk } = editor
  const { layers, width, height } = photo.content.get()
  const known = looked.get(editor)
  if (known?.layers === layers && desk.isOpen()) return known.work
  const look = async () => {
    const longest = Math.max(width, height) * Math.min(1, Math.sqrt(mostPixels / (width * height)))
    const canvas = await renderPhoto(layers, width, height, Math.floor(longest))
    const image = await createImageBitmap(canvas)
    canvas.width = canvas.height = 0
    // The raster first: another one would forget what was seen.
    void desk.ask({ kind: 'photo', width, height })
    await desk.ask({ kind: 'seen', image }, [image])
  }
  const work = look()
  looked.set(editor, { layers, work })
  work.catch(() => looked.delete(editor))
  return work
}
