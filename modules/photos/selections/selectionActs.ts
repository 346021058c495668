import { commonPixels } from '~/modules/photos/compositor/layerPaintBounds'
import { addLayers, changeChosen } from '~/modules/photos/document/layerCommands'
import { changeLayers, findLayer, isLocked, pathTo } from '~/modules/photos/model/layerTree'
import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { keepPaint } from '~/modules/photos/painting/keepPaint'
import { hasPixels, openLayer, showOnStage } from '~/modules/photos/painting/openLayer'
import { seenThrough } from '~/modules/photos/painting/seenThrough'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import { type Text, text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { select } from './selectionCommands'
import { selectionAsMask } from './selectionAsMask'

const { t } = translations

const isSolid = ({ blendMode, opacity }: PhotoLayer) => blendMode === 'normal' && opacity === 1

/** The layer that somebody has chosen; without one, that whose colours the wand has clicked. What only tints others is none of them. */
export function layerInHand({ photo, painter, wandClick, chosenLayers }: PhotoEditor): PhotoLayer | undefined {
  const [layer, ...others] = chosenLayers()
  if (layer && !photo.isFirstChoice()) return others.length === 0 ? layer : undefined
  const { at } = wandClick.get() ?? {}
  return (at && painter.get()?.layerAt(photo.content.get().layers.filter(isSolid), at.x, at.y)) ?? layer
}

/** The picture on which the selection lies: the one in hand, else the topmost that is seen in its middle. */
export function layerUnderSelection(editor: PhotoEditor): PhotoLayer | undefined {
  const { photo, painter, selection, wandClick } = editor
  const { bounds } = selection.get() ?? {}
  if (!bounds) return undefined
  /** Edges that were found by what is seen may reach a little beyond. */
  const holds = (layer: PhotoLayer) => {
    const common = commonPixels(layer.bounds, bounds)
    return common !== undefined && common.width * common.height > 0.9 * bounds.width * bounds.height && hasPixels(layer)
  }
  const layer = layerInHand(editor)
  if (layer && holds(layer) && (wandClick.get() || !photo.isFirstChoice())) return layer
  const own = photo.content.get().layers.filter((one) => isSolid(one) && holds(one))
  return painter.get()?.layerAt(own, bounds.x + bounds.width / 2, bounds.y + bounds.height / 2)
}

/** The one layer that is to be worked on, or a word why there is none. */
function pictureInHand(editor: PhotoEditor): PhotoLayer | undefined {
  const { photo, run } = editor
  const layer = layerInHand(editor)
  if (layer) photo.chosen.set(new Set([layer.id]))
  const { layers } = photo.content.get()
  if (!layer || !hasPixels(layer)) {
    showToast({
      kind: 'info',
      title: t('photos:paint.choose', 'Choose an image that is not locked, in the list of layers'),
    })
    return undefined
  }
  if (!isLocked(layers, layer.id)) return layer
  const unlock = () => {
    const label = text('photos:step.lock', 'Lock or unlock')
    const around = new Set(pathTo(photo.content.get().layers, layer.id).map(({ id }) => id))
    run({ label, layers: changeLayers(photo.content.get().layers, around, (one) => ({ ...one, locked: undefined })) })
  }
  showToast({
    kind: 'info',
    title: t('photos:locked', '“{{name}}” is locked', { name: layer.name }),
    action: { label: t('photos:unlock', 'Unlock'), onClick: unlock },
  })
  return undefined
}

async function change(editor: PhotoEditor, id: string, kind: 'clear' | 'heal', label: Text): Promise<void> {
  const layer = findLayer(editor.photo.content.get().layers, id)
  if (!layer) return
  const { raster } = await openLayer(editor, layer)
  const shown = await showOnStage(editor, layer.id, raster)
  if (!shown) return
  const { bounds } = editor.selection.get() ?? {}
  const seen =
    kind === 'heal' && bounds ? await seenThrough(editor, id, bounds, Math.max(bounds.width, bounds.height)) : undefined
  const { touched } = await editor.desk.ask(kind === 'heal' ? { kind, shown, seen } : { kind, shown })
  keepPaint(editor, layer.id, label, raster, touched)
}

async function work(editor: PhotoEditor, kind: 'clear' | 'heal', label: Text): Promise<void> {
  const layer = pictureInHand(editor)
  if (!layer) return
  await editor.photo.strokes.take(() => change(editor, layer.id, kind, label))
}

/** Takes what is selected off the chosen picture, as strongly as it is selected. */
export const clearSelected = (editor: PhotoEditor): Promise<void> =>
  work(editor, 'clear', text('photos:step.clear', 'Delete selection'))

/** Puts what is around the selection in its place. */
export const healSelected = (editor: PhotoEditor): Promise<void> =>
  work(editor, 'heal', text('photos:step.healing', 'Heal'))

/** The chosen layers show only where something is selected. */
export async function maskBySelection(editor: PhotoEditor): Promise<void> {
  const { photo, run } = editor
  const ids = photo.chosen.get()
  if (ids.size === 0) {
    showToast({ kind: 'info', title: t('photos:mask.choose', 'Choose the layer to mask') })
    return
  }
  const [layer, ...others] = editor.chosenLayers()
  const isForLayer = layer !== undefined && others.length === 0 && hasPixels(layer)
  if (isForLayer) await photo.strokes.take(() => openLayer(editor, layer))
  const psdLayerMask = await selectionAsMask(editor, isForLayer)
  const label = text('photos:step.mask', 'Mask')
  if (psdLayerMask) run(changeChosen(photo.content.get(), ids, label, (layer) => ({ ...layer, psdLayerMask })))
}

/** What is selected becomes a layer of its own, and is gone from the old one; or that one is only hidden. */
export async function cutToLayer(editor: PhotoEditor, isHiding = false): Promise<void> {
  const { photo } = editor
  const layer = pictureInHand(editor)
  const bounds = editor.selection.get()?.bounds
  if (layer && bounds) await photo.strokes.take(() => cut(editor, layer.id, isHiding))
}

async function cut(editor: PhotoEditor, id: string, isHiding: boolean): Promise<void> {
  const { photo, desk } = editor
  const layer = findLayer(photo.content.get().layers, id)
  if (!layer) return
  const { raster, placing } = await openLayer(editor, layer)
  const { mask: cut } = await desk.ask({ kind: 'cut' })
  const shown = await showOnStage(editor, layer.id, raster)
  if (!cut || !shown) return
  const src = await keepPixels(cut.packed, photo.workspaceId, cut.box)
  const { touched } = isHiding ? {} : await desk.ask({ kind: 'clear', shown })
  const [a, b, c, d, e, f] = placing
  const [u, v] = [cut.box.x + cut.box.width / 2, cut.box.y + cut.box.height / 2]
  const size = { width: cut.box.width * Math.hypot(a, b), height: cut.box.height * Math.hypot(c, d) }
  const middle = { x: a * u + c * v + e, y: b * u + d * v + f }
  const box = { x: middle.x - size.width / 2, y: middle.y - size.height / 2, ...size }
  const { opacity, blendMode, rotation } = layer
  const name = t('photos:cutOf', '{{name}}, cut out', { name: layer.name })
  const label = text('photos:step.cut', 'Cut to new layer')
  // Both are one step.
  const ids = new Set([layer.id])
  const hidden = changeLayers(photo.content.get().layers, ids, (one) => ({ ...one, visible: false }))
  photo.runLive({ label, layers: isHiding ? hidden : photo.content.get().layers }, ids)
  if (!isHiding) keepPaint(editor, layer.id, label, raster, touched)
  const made = newLayer(name, box, { src, opacity, blendMode, rotation })
  photo.run({ ...addLayers(photo.content.get(), [made], layer.id), label })
  photo.settle()
}

/** Selects what the chosen layer shows. */
export async function selectLayerPixels(editor: PhotoEditor): Promise<void> {
  const { photo, toolOptions } = editor
  const [layer] = editor.chosenLayers()
  if (!layer) {
    showToast({
      kind: 'info',
      title: t('photos:selection.chooseLayer', 'Choose the layer whose outline you want to select'),
    })
    return
  }
  const { width, height } = photo.content.get()
  const alone = { ...layer, visible: true, opacity: 1, blendMode: 'normal' as const, clippingMask: undefined }
  const canvas = await renderPhoto([alone], width, height, Math.min(4000, Math.max(width, height)))
  const image = await createImageBitmap(canvas)
  const box = { x: 0, y: 0, width, height }
  await select(editor, { by: 'opacity', image, box, mode: toolOptions.get().selectionMode }, [image])
}
