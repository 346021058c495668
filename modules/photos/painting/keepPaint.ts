import type { DeskAnswer } from '~/modules/photos/desk/deskOrders'
import { changeChosen } from '~/modules/photos/document/layerCommands'
import { findLayer } from '~/modules/photos/model/layerTree'
import type { Painted } from '~/modules/photos/model/painted'
import { promisePixels } from '~/modules/photos/pixels/pixelFiles'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Size } from '~/modules/photos/stage/view'
import type { Text } from '~/packages/core/text'
import { noteHeld } from './openLayer'

/** What was changed on a layer becomes one step. Its parts are packed meanwhile. */
export function keepPaint(
  editor: PhotoEditor,
  id: string,
  label: Text,
  { width, height }: Size,
  touched: DeskAnswer['touched'],
): void {
  const { photo, painter, desk } = editor
  const layer = findLayer(photo.content.get().layers, id)
  if (!layer || !touched?.keys.length) return
  const made = touched.keys.map((key) => {
    const before = layer.painted?.tiles[key]
    return [key, promisePixels(desk.packed(touched.batch, key), photo.workspaceId, before)] as const
  })
  const painted: Painted = { width, height, tiles: { ...layer.painted?.tiles, ...Object.fromEntries(made) } }
  noteHeld(editor, id, painted)
  painter.get()?.keepPainted(id, painted)
  photo.run(changeChosen(photo.content.get(), new Set([id]), label, (one) => ({ ...one, painted })))
}
