/*
 * Handles one press of the effects brush, from the first point to the stored mask. Each
 * combination of effect and strength on a layer has its own mask, painted on a canvas that the
 * painter shows directly while the stroke runs. Points that come in before the masks are loaded
 * wait in a queue. At the end each mask is stored as a file and its address goes into the layer,
 * after which the live masks are dropped.
 */
import type { BrushEffect } from '~/modules/photos/compositor/brushEffects'
import { changeChosen, type LayerChange } from '~/modules/photos/document/layerCommands'
import { paintLayerMaskDab, placeInLayer } from '~/modules/photos/masks/maskBrush'
import { findLayer, isLocked } from '~/modules/photos/model/layerTree'
import type { BrushedEffect, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { packPixels, unpackPixels } from '~/modules/photos/pixels/pictureWork'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Press } from '~/modules/photos/stage/useStageGestures'
import { toPhoto } from '~/modules/photos/stage/view'
import { text } from '~/packages/core/text'
import { layerForTool } from './openLayer'
import { translations } from '~/packages/core/translations'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { showToast } from '~/shared/ui/showToast'

const label = text('photos:step.effect', 'Effects brush')
/**
 * The crop of an uncropped layer: the whole picture, in shares.
 */
const all: Box = { x: 0, y: 0, width: 1, height: 1 }

/** Effects are soft, so this many pixels along the longer side serve for any layer. */
const longest = 1600

/**
 * Groups, adjustment layers and locked layers are refused; the lock is looked up in the whole
 * tree.
 */
const canTakeEffects = ({ photo }: PhotoEditor, layer: PhotoLayer | undefined): layer is PhotoLayer =>
  layer !== undefined &&
  layer.type !== 'adjustment-layer' &&
  !layer.children &&
  !isLocked(photo.content.get().layers, layer.id)

const isTone = (type: BrushEffect) => type === 'brighten' || type === 'darken'

const stackOf = (layer: PhotoLayer | undefined) => layer?.effects?.effectsBrush?.stack ?? []

/**
 * Starts from the content of the moment, not that of the press, so that changes made meanwhile are
 * kept. An item with the same id is replaced and moves to the end of the stack.
 */
function withItem(editor: PhotoEditor, id: string, item: BrushedEffect): LayerChange {
  return changeChosen(editor.photo.content.get(), new Set([id]), label, (layer) => {
    const stack = [...stackOf(layer).filter((one) => one.id !== item.id), item]
    return { ...layer, effects: { ...layer.effects, effectsBrush: { enabled: true, stack } } }
  })
}

/** Masks in hand, with the file that shows the same. */
const open = new Map<string, { src?: string; canvas: HTMLCanvasElement }>()

async function openMask(layer: PhotoLayer, item: BrushedEffect): Promise<HTMLCanvasElement> {
  const known = open.get(item.id)
  // A canvas in hand serves only while the item still names the file it matches. If the item has
  // come to name another one, the mask is loaded afresh.
  if (known && known.src === item.maskDataUrl) return known.canvas
  const { srcCrop = all, bounds, preWarpBounds = bounds } = layer
  // The mask covers the whole picture, also what is cropped away: a box 1600 wide that shows half
  // of it gives 3200. With the limit of 1600 the scale is then 0.5; small layers are not enlarged.
  const [wide, high] = [preWarpBounds.width / srcCrop.width, preWarpBounds.height / srcCrop.height]
  const scale = Math.min(1, longest / Math.max(wide, high))
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(wide * scale))
  canvas.height = Math.max(1, Math.round(high * scale))
  if (item.maskDataUrl) {
    const { image } = await unpackPixels(item.maskDataUrl, longest)
    canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height)
  }
  open.set(item.id, { src: item.maskDataUrl, canvas })
  return canvas
}

/** Lays an effect on parts of a layer, or takes it away there. The pixels stay as they are. */
export function brushEffect(editor: PhotoEditor, from: Point, type: BrushEffect): Partial<Press> {
  const { photo, painter, view, brush, toolOptions, drawn } = editor
  const start = toPhoto(view.get(), from)
  const layer = layerForTool(editor, start)
  if (!canTakeEffects(editor, layer)) {
    showToast({
      kind: 'info',
      title: translations.t('photos:paint.choose', 'Choose an image that is not locked, in the list of layers'),
    })
    return {}
  }
  const { id } = layer
  if (!photo.chosen.get().has(id)) photo.chosen.set(new Set([id]))
  const { strength: percent, isErasing } = toolOptions.get()
  // Light is changed little by little.
  const strength = (percent / 100) * (toolOptions.get().effect !== type && isTone(type) ? 0.4 : 1)
  // Laying on continues a mask of the same effect and strength, while another strength begins a
  // new one.
  const isSame = (item: BrushedEffect) => item.type === type && (isErasing || item.strength === strength)
  // What is erased may have been laid on with any strength.
  const items = stackOf(layer).filter(isSame)
  // Erasing never makes a mask, so where there is none the press ends here without a change.
  if (items.length === 0 && !isErasing) items.push({ id: crypto.randomUUID(), enabled: true, type, strength })
  if (items.length === 0) return {}
  const keyOf = (item: BrushedEffect) => `${id}__ebStack_${item.id}`
  // The queue starts with the pressed point, and `last` is that point too, so a press without
  // movement still gives one dab.
  const waiting = [start]
  let last = start
  let masks: HTMLCanvasElement[] | undefined

  function paint(): void {
    const { size, hardness, flow } = brush.get()
    const now = findLayer(photo.content.get().layers, id)
    // Returning before the queue is emptied keeps the points for the call that follows once the
    // masks are open.
    if (!now || !masks) return
    const { srcCrop = all, bounds } = now
    for (const to of waiting.splice(0)) {
      // Dabs lie at most 15% of the brush size apart: with size 100, a way of 60 gives 4, at 15,
      // 30, 45 and 60. Counting starts at 1 because the point before has had its dab.
      const count = Math.max(1, Math.ceil(Math.hypot(to.x - last.x, to.y - last.y) / (size * 0.15)))
      for (let at = 1; at <= count; at++) {
        const share = at / count
        const point = { x: last.x + (to.x - last.x) * share, y: last.y + (to.y - last.y) * share }
        // x and y are shares of the box and must pass through the crop to reach the mask. With a
        // crop from 0.5 of width 0.5, the middle of the box is 0.75 of the picture, or pixel 1200
        // of a mask 1600 wide.
        const { x, y } = placeInLayer(now, point)
        // A dab is at most half opaque, even at full flow, so overlapping dabs build up. Erasing
        // runs through all masks of the effect.
        for (const mask of masks)
          paintLayerMaskDab(
            mask,
            (srcCrop.x + x * srcCrop.width) * mask.width,
            (srcCrop.y + y * srcCrop.height) * mask.height,
            {
              size: (size * mask.width * srcCrop.width) / bounds.width,
              hardness: hardness / 100,
              opacity: Math.max(0.02, flow / 100) * 0.5,
              mode: isErasing ? 'hide' : 'reveal',
            },
          )
      }
      last = to
    }
    for (const [at, item] of items.entries()) painter.get()?.showMask(keyOf(item), masks[at])
  }
  // `Promise.all` keeps the order, so masks and items match by index. The items enter the layer
  // before the waiting points are painted.
  const begun = Promise.all(items.map((item) => openMask(layer, item))).then((opened) => {
    masks = opened
    for (const item of items) photo.runLive(withItem(editor, id, item), new Set([id]))
    paint()
  })
  async function finish(): Promise<void> {
    // A press may end before its masks are loaded; waiting here makes sure that the queued points
    // are in the file.
    await begun
    for (const [at, item] of items.entries()) {
      const canvas = masks?.[at]
      if (!canvas) continue
      const maskDataUrl = await keepPixels(await packPixels(canvas), photo.workspaceId)
      // Notes the new address with the canvas, so the next stroke goes on without loading the
      // file.
      open.set(item.id, { src: maskDataUrl, canvas })
      // The live mask stays until the next drawing is reported, which avoids a gap between the
      // two. Subscribing comes before the change that leads to that drawing. `stop` exists only
      // once `subscribe` has returned, so the callback must not run during that call.
      const stop = drawn.subscribe(() => {
        stop()
        painter.get()?.showMask(keyOf(item), undefined)
      })
      photo.runLive(withItem(editor, id, { ...item, maskDataUrl }), new Set([id]))
    }
    // Comes once, after the last mask has its address, so that several erased masks end together.
    photo.settle()
    // Nothing is fetched, and so drawn, where the brush has changed nothing.
    drawn.set(drawn.get() + 1)
  }
  return {
    isExact: true,
    // Uses the reported points rather than just the latest position, each converted with the view
    // as it is now.
    move(_, __, reported) {
      waiting.push(...reported.map(({ at }) => toPhoto(view.get(), at)))
      paint()
    },
    // The stroke is handed over as a promise, so that the press can end while the files are still
    // being stored.
    end: () => photo.strokes.add({ kept: finish() }),
  }
}
