import { layersDownFrom } from '~/modules/photos/model/layerTree'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { translations } from '~/packages/core/translations'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { showToast } from '~/shared/ui/showToast'
import { holdsOnlyPaint, layerForTool } from './openLayer'

/** What is copied, as it was and where it lay when it was chosen. */
type Copied = {
  layers: PhotoLayer[]
  /** The one layer whose own pixels are copied. */
  ownId?: string
}

export type CopySource = {
  /** In the photo. */
  source?: Point
  copied?: Copied
  /** From there to the painted place, once it is settled. */
  offset?: Point
  /** The next press chooses it. */
  isPicking?: boolean
}

/** The pixels of the layer in hand; where it is empty, what is seen through it. */
function copiedAt(editor: PhotoEditor, at: Point): Copied {
  const { layers } = editor.photo.content.get()
  const layer = layerForTool(editor, at)
  if (!layer) return { layers }
  const isSeen = !holdsOnlyPaint(layer) && editor.painter.get()?.layerAt([layer], at.x, at.y)
  if (!isSeen) return { layers: layersDownFrom(layers, layer.id) }
  return {
    layers: [{ ...layer, visible: true, opacity: 1, blendMode: 'normal', clippingMask: undefined }],
    ownId: layer.id,
  }
}

/**
 * How far a painted place lies from the one that the stamp copies; nothing while the press only chooses what to copy. Aligned,
 * the distance stays the same for all strokes that follow.
 */
export function copyOffset(editor: PhotoEditor, at: Point, isChoosing: boolean): Point | undefined {
  const { copySource, toolOptions } = editor
  const { source, copied, offset, isPicking } = copySource.get()
  if (isChoosing || isPicking) {
    copySource.set({ source: at, copied: copiedAt(editor, at) })
    return undefined
  }
  if (!source) {
    showToast({
      kind: 'info',
      title: translations.t('photos:clone.choose', 'Choose what to copy first: hold Alt and click there'),
    })
    return undefined
  }
  const next = toolOptions.get().isAligned && offset ? offset : { x: at.x - source.x, y: at.y - source.y }
  copySource.set({ source, copied, offset: next })
  return next
}

/** What the worker holds to copy from. */
const held = new WeakMap<PhotoEditor, Copied>()

/** Gives the worker what is copied. False where that is the painted layer itself, which it holds already. */
export async function holdCopied(editor: PhotoEditor, paintedId: string): Promise<boolean> {
  const { copySource, desk, photo } = editor
  const { copied } = copySource.get()
  if (!copied || copied.ownId === paintedId) return false
  if (held.get(editor) === copied && desk.isOpen()) return true
  const { width, height } = photo.content.get()
  const image = await createImageBitmap(await renderPhoto(copied.layers, width, height, Infinity))
  held.set(editor, copied)
  void desk.ask({ kind: 'copied', seen: { image, x: 0, y: 0 } }, [image])
  return true
}
