import type { StrokePoint } from '~/modules/photos/brushes/placeDabs'
import type { BrushRecord } from '~/modules/photos/brushes/brushRecord'
import type { Placing, StrokeOrder, StrokeTool } from '~/modules/photos/desk/deskOrders'
import { addLayers, removeLayers } from '~/modules/photos/document/layerCommands'
import { rgbOf } from '~/modules/photos/model/layerColors'
import { boxAround, findLayer } from '~/modules/photos/model/layerTree'
import { clearPixel } from '~/modules/photos/model/painted'
import { isWithinLayer } from '~/modules/photos/model/turned'
import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { healReach } from '~/modules/photos/retouching/healReach'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Press } from '~/modules/photos/stage/useStageGestures'
import { type Size, toPhoto } from '~/modules/photos/stage/view'
import { type Text, text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { showToast } from '~/shared/ui/showToast'
import { copyOffset, holdCopied } from './copySource'
import { keepPaint } from './keepPaint'
import { seenThrough } from './seenThrough'
import { canPaintOn, layerForTool, openLayer, placeOnLayer, scaleOnLayer, showOnStage } from './openLayer'

const labels: Record<StrokeTool, Text> = {
  brush: text('photos:step.brush', 'Brush'),
  eraser: text('photos:step.eraser', 'Eraser'),
  healing: text('photos:step.healing', 'Heal'),
  'clone-stamp': text('photos:step.cloneStamp', 'Clone stamp'),
  liquify: text('photos:step.liquify', 'Liquify'),
}

const paintsPixels: ReadonlySet<string> = new Set(['brush', 'eraser', 'healing', 'clone-stamp'])

/** A second finger this soon after the first one was meant to zoom. */
const soon = 350

/** Unpacks the chosen layer before the first stroke needs it. */
export function prepareLayer(editor: PhotoEditor): void {
  const { tool, photo, painter } = editor
  const [layer, ...others] = editor.chosenLayers()
  if (photo.isReadOnly || !paintsPixels.has(tool.get()) || others.length > 0 || !canPaintOn(editor, layer)) return
  const work = photo.strokes.begin(() => openLayer(editor, layer))
  photo.strokes.add({ sent: work, kept: work })
  work
    .then(({ raster }) => painter.get()?.prepare(layer.id, raster))
    .catch((error: unknown) => console.warn('A layer could not be made ready ahead:', error))
}

/** The layer that takes the stroke. A brush begins a new one where the chosen one can't be painted on. */
function targetOf(editor: PhotoEditor, tool: StrokeTool, at: Point): PhotoLayer | undefined {
  const { photo } = editor
  const { t } = translations
  const content = photo.content.get()
  const [chosen, ...others] = editor.chosenLayers()
  const point = toPhoto(editor.view.get(), at)
  const layer = tool === 'brush' ? chosen : layerForTool(editor, point)
  const isBeside = photo.isFirstChoice() && layer && !isWithinLayer(layer, point)
  if (others.length === 0 && !isBeside && canPaintOn(editor, layer)) {
    if (layer !== chosen) photo.chosen.set(new Set([layer.id]))
    return layer
  }
  if (tool === 'brush') {
    const { width, height } = content
    const bounds = { x: 0, y: 0, width, height }
    const made = newLayer(t('photos:paint.layer', 'Paint'), bounds, { src: clearPixel })
    photo.runLive(addLayers(content, [made], chosen?.id), new Set([made.id]))
    if (chosen)
      showToast({
        kind: 'info',
        title: t('photos:paint.above', 'Your paint is on a new layer above “{{name}}”', { name: chosen.name }),
      })
    return made
  }
  showToast({
    kind: 'info',
    title: t('photos:paint.choose', 'Choose an image that is not locked, in the list of layers'),
  })
  return undefined
}

/** Without a pen the same strength everywhere. */
const pressureOf = ({ pointerType, pressure }: PointerEvent) => (pointerType === 'pen' ? pressure : 1)

function brushOnLayer(brush: BrushRecord, placing: Placing, rotation = 0): BrushRecord {
  const scale = scaleOnLayer(placing)
  const { size, angle, dualBrush } = brush
  return {
    ...brush,
    size: size * scale,
    angle: angle - rotation,
    dualBrush: { ...dualBrush, size: dualBrush.size * scale },
  }
}

/** Paints, erases or retouches from where somebody presses to where they let go. */
export function paintStroke(editor: PhotoEditor, tool: StrokeTool, from: Point, event: PointerEvent): Partial<Press> {
  const { photo, desk, view, brush, toolOptions, colors, outline } = editor
  const isCopying = tool === 'clone-stamp'
  const start = toPhoto(view.get(), from)
  const offset = isCopying ? copyOffset(editor, start, event.altKey) : undefined
  if (isCopying && !offset) return {}
  const layer = targetOf(editor, tool, from)
  if (!layer) return {}
  const { id } = layer
  const { liquifyMode, strength, isMatching } = toolOptions.get()
  const began = performance.now()
  const waiting: StrokePoint[] = [{ ...start, pressure: pressureOf(event) }]
  let open: { raster: Size; placing: Placing } | undefined
  let axis: 'x' | 'y' | undefined
  const marked = [start]
  let isGivenUp = false

  const send = () => {
    if (!open || waiting.length === 0) return
    const { placing } = open
    const points = waiting.splice(0).map((point) => ({ ...placeOnLayer(placing, point), pressure: point.pressure }))
    void desk.ask({ kind: 'move', points })
  }
  async function begin(): Promise<void> {
    const now = findLayer(photo.content.get().layers, id) ?? layer
    if (!now) return
    const opened = await openLayer(editor, now)
    const isFromElsewhere = isCopying && (await holdCopied(editor, id))
    const shown = await showOnStage(editor, id, opened.raster)
    if (isGivenUp) return
    if (!shown) throw new Error('The layer is not on the stage')
    const scale = scaleOnLayer(opened.placing)
    const origin = offset && placeOnLayer(opened.placing, { x: start.x - offset.x, y: start.y - offset.y })
    const first = placeOnLayer(opened.placing, start)
    const stroke: StrokeOrder = {
      tool,
      brush: brushOnLayer(brush.get(), opened.placing, now.rotation),
      color: rgbOf(colors.get().front),
      seed: Math.floor(began * 1000 * scale),
      offset: origin && { x: first.x - origin.x, y: first.y - origin.y },
      isFromElsewhere,
      isMatching,
      liquify: { mode: liquifyMode, strength },
    }
    void desk.ask({ kind: 'begin', stroke, shown })
    open = opened
    send()
  }
  const begun = photo.strokes.begin(begin)
  // Told once the stroke ends.
  begun.catch(() => undefined)
  let [tellSent, tellKept] = [() => undefined as void, () => undefined as void]
  photo.strokes.add({
    sent: new Promise<void>((resolve) => (tellSent = resolve)),
    kept: new Promise<void>((resolve) => (tellKept = resolve)),
  })

  async function finish(): Promise<void> {
    // Whoever closes the page now is asked to wait.
    if (!isGivenUp) photo.session.persistence.markDirty()
    try {
      await begun
      if (!open) return
      send()
      const { raster } = open
      const reach = healReach(brush.get().size)
      const seen =
        tool === 'healing' && !isGivenUp
          ? await seenThrough(editor, id, boxAround(marked.map((point) => ({ ...point, width: 0, height: 0 }))), reach)
          : undefined
      const answer = desk.ask(isGivenUp ? { kind: 'cancel' } : { kind: 'end', seen }, seen ? [seen.image] : [])
      tellSent()
      keepPaint(editor, id, labels[tool], raster, (await answer).touched)
    } catch (error) {
      console.warn('A stroke failed:', error)
      showToast({ kind: 'error', title: translations.t('photos:paint.failed', 'The stroke could not be drawn') })
    } finally {
      tellSent()
      if (tool === 'healing') outline.set(undefined)
      if (photo.changing.get()?.has(id)) {
        const made = findLayer(photo.content.get().layers, id)
        // A layer that was begun for the stroke goes with it.
        if (made && made.src === clearPixel && !made.painted)
          photo.run(removeLayers(photo.content.get(), new Set([id])))
        photo.settle()
      }
      tellKept()
    }
  }
  return {
    isExact: true,
    move(at, { shiftKey }, reported) {
      const isPen = event.pointerType === 'pen'
      const [aside, down] = [Math.abs(at.x - from.x), Math.abs(at.y - from.y)]
      // With Shift the line keeps to the direction in which it began.
      if (!shiftKey) axis = undefined
      else if (Math.max(aside, down) < 6) return
      else axis ??= aside > down ? 'x' : 'y'
      for (const point of reported) {
        const to = toPhoto(view.get(), point.at)
        const kept = axis === 'x' ? { y: start.y } : axis === 'y' ? { x: start.x } : {}
        waiting.push({ ...to, ...kept, pressure: isPen ? point.pressure : 1 })
      }
      if (tool === 'healing') {
        marked.push(toPhoto(view.get(), at))
        outline.set({ kind: 'stroke', points: [...marked], width: brush.get().size })
      }
      send()
    },
    end: () => void finish(),
    giveUp() {
      isGivenUp = performance.now() - began < soon
      void finish()
    },
  }
}
