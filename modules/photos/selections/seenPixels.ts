import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'

/** Where only a part of the photo is drawn, the rest is looked at in this size. */
const longest = 1200

/** Of which layers the worker has seen all. */
const known = new WeakMap<PhotoEditor, PhotoLayer[]>()

/**
 * Gives the worker the photo as it is seen on the stage, which is drawn already, however many layers it has. Edges are as fine
 * as they are seen: whoever looks closer selects more finely.
 */
export async function lookAtPhoto(editor: PhotoEditor): Promise<void> {
  const { photo, desk, painter, drawn } = editor
  const { layers, width, height } = photo.content.get()
  // Just after the opening there is nothing to look at yet.
  while (drawn.get() === 0) await new Promise<void>((resolve) => drawn.subscribe(resolve))
  const looked = await painter.get()?.look()
  if (!looked) return
  const { image, region, isWhole } = looked
  // The raster first: another one would forget what was seen.
  void desk.ask({ kind: 'photo', width, height })
  if (isWhole) await desk.ask({ kind: 'seen', image }, [image])
  else if (known.get(editor) === layers && desk.isOpen()) {
    await desk.ask({ kind: 'seen', detail: { image, region } }, [image])
    return
  } else {
    const whole = await createImageBitmap(await renderPhoto(layers, width, height, longest))
    await desk.ask({ kind: 'seen', image: whole, detail: { image, region } }, [whole, image])
  }
  known.set(editor, layers)
}
