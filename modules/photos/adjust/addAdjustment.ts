/*
 * Turns the selection into a mask, if there is one, and adds the new adjustment layer together
 * with that mask in a single run on the photo.
 */
import type { AdjustmentKind } from '~/modules/photos/model/adjustments'
import { changeLayers } from '~/modules/photos/model/layerTree'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { selectionAsMask } from '~/modules/photos/selections/selectionAsMask'
import { addAdjustmentLayer } from './adjustCommands'

/** Adds an adjustment on a layer of its own, which works where something is selected. */
export async function addAdjustment(
  editor: PhotoEditor,
  kind: AdjustmentKind,
  name: string,
  above?: string,
): Promise<void> {
  const { photo, selection } = editor
  const psdLayerMask = selection.get() && (await selectionAsMask(editor))
  // The content is read after the wait, so the change builds on the photo as it stands once the
  // mask is ready.
  const change = addAdjustmentLayer(photo.content.get(), kind, name, above)
  const layers = psdLayerMask
    ? changeLayers(change.layers, change.chosen ?? new Set(), (layer) => ({ ...layer, psdLayerMask }))
    : change.layers
  photo.run({ ...change, layers })
}
