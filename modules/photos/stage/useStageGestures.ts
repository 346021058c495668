import { type PointerEvent as ReactPointerEvent, useEffect, useRef } from 'react'
import { moveBy } from '~/modules/photos/document/layerCommands'
import { hexOf } from '~/modules/photos/model/layerColors'
import { turnedBox } from '~/modules/photos/compositor/layerPaintBounds'
import { snapMove } from '~/modules/photos/grids/snapping'
import { paintMask } from '~/modules/photos/masks/paintMask'
import { boxAround, findLayer, isLocked } from '~/modules/photos/model/layerTree'
import { drawShape } from '~/modules/photos/shapes/drawShape'
import { useShapeNames } from '~/modules/photos/shapes/useShapeNames'
import { placeTextOnClick, writeIn } from '~/modules/photos/text/placeText'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { isTyping } from '~/shared/ui/useShortcut'
import { pixelGesture } from './pixelGesture'
import { toPhoto, zoomAround, zoomStep } from './view'

/** A press that moves no further is a click. */
const slack = 4

type Reported = { at: Point; pressure: number }

export type Press = {
  from: Point
  /** With all places that were reported since the last time, and how hard the pen pressed there. */
  move?: (at: Point, event: { shiftKey: boolean }, reported: Reported[]) => void
  /** The smallest movement counts. */
  isExact?: boolean
  end?: (hasMoved: boolean, at: Point) => void
  /** It was the first of two fingers. */
  giveUp?: () => void
  hasMoved: boolean
}

const pointOf = (stage: Element, { clientX, clientY }: { clientX: number; clientY: number }): Point => {
  const { left, top } = stage.getBoundingClientRect()
  return { x: clientX - left, y: clientY - top }
}

/** The layers among which a click chooses: those of the group that was entered, else all. */
export function layersInReach({ photo, entered }: PhotoEditor) {
  const { layers } = photo.content.get()
  return findLayer(layers, entered.get())?.children ?? layers
}

const layerUnder = (editor: PhotoEditor, at: Point) => {
  const { x, y } = toPhoto(editor.view.get(), at)
  const { layers } = editor.photo.content.get()
  const free = layersInReach(editor).filter(({ id }) => !isLocked(layers, id))
  return editor.painter.get()?.layerAt(free, x, y)
}

function pan({ view }: PhotoEditor, from: Point): Partial<Press> {
  const start = view.get()
  return { move: (at) => view.set({ ...start, x: start.x + at.x - from.x, y: start.y + at.y - from.y }) }
}

function zoom(editor: PhotoEditor, isOut: boolean): Partial<Press> {
  const { view, zoomTo } = editor
  return { end: (hasMoved, at) => !hasMoved && zoomTo(zoomStep(view.get().zoom, isOut ? -1 : 1), at) }
}

function pick(editor: PhotoEditor): Partial<Press> {
  const take = (at: Point) => {
    const { x, y } = toPhoto(editor.view.get(), at)
    const color = editor.painter.get()?.colorAt(x, y)
    const front = color?.[3] ? hexOf([color[0], color[1], color[2]]) : undefined
    if (front) editor.colors.set({ ...editor.colors.get(), front })
  }
  return { move: take, end: (_, at) => take(at) }
}

function moveLayers(editor: PhotoEditor, from: Point, isAdding: boolean): Partial<Press> {
  const { photo, view, entered, guides } = editor
  const { chosen, content } = photo
  const found = layerUnder(editor, from)
  const before = chosen.get()
  if (found && isAdding) {
    const next = new Set(before)
    if (!next.delete(found.id)) next.add(found.id)
    chosen.set(next)
    return {}
  }
  if (!found) {
    return {
      end: (hasMoved) => {
        if (hasMoved) return
        chosen.set(new Set())
        entered.set(undefined)
      },
    }
  }
  const isChosen = before.has(found.id)
  const giveUp = () => chosen.set(before)
  if (!isChosen) chosen.set(new Set([found.id]))
  const start = content.get()
  const ids = chosen.get()
  const box = boxAround(editor.chosenLayers().map(({ bounds, rotation }) => turnedBox(bounds, rotation)))
  return {
    giveUp,
    move: (at) => {
      if (photo.isReadOnly) return
      const { zoom: scale } = view.get()
      const { dx, dy } = snapMove(editor, box, (at.x - from.x) / scale, (at.y - from.y) / scale)
      photo.runLive(moveBy(start, ids, dx, dy), ids)
    },
    end: (hasMoved) => {
      guides.set({})
      if (hasMoved) photo.settle()
      else if (isChosen && before.size > 1) chosen.set(new Set([found.id]))
    },
  }
}

/** What pointers, wheel and fingers do on the stage. */
export function useStageGestures(editor: PhotoEditor) {
  const shapeNames = useShapeNames()
  const nameOfShape = () => shapeNames[editor.shapeKind.get()]
  const press = useRef<Press>(undefined)
  const fingers = useRef(new Map<number, Point>())
  const isSpaceHeld = useRef(false)

  useEffect(() => {
    const hold = (event: KeyboardEvent) => {
      if (event.key !== ' ' || isTyping(event.target)) return
      const isOnControl = event.target instanceof Element && event.target.closest('button, a, [role="treeitem"]')
      if (isOnControl && event.type === 'keydown') return
      isSpaceHeld.current = event.type === 'keydown'
      event.preventDefault()
    }
    window.addEventListener('keydown', hold)
    window.addEventListener('keyup', hold)
    return () => {
      window.removeEventListener('keydown', hold)
      window.removeEventListener('keyup', hold)
    }
  }, [])

  function begin(event: ReactPointerEvent<HTMLElement>, from: Point): Partial<Press> {
    const tool = editor.tool.get()
    const isFitting = tool === 'mockup' && editor.fitting.get()
    if (tool === 'hand' || isFitting || isSpaceHeld.current || event.button === 1) return pan(editor, from)
    if (tool === 'zoom') return zoom(editor, event.altKey)
    if (tool === 'eyedropper') return pick(editor)
    if (tool === 'text' && !editor.photo.isReadOnly) return placeTextOnClick(editor, from)
    if (tool === 'shape' && !editor.photo.isReadOnly) return drawShape(editor, from, nameOfShape)
    if (tool === 'mask' && !editor.photo.isReadOnly) return paintMask(editor, from)
    if (tool === 'crop') return {}
    const work = pixelGesture(editor, tool, from, event.nativeEvent)
    if (work) return editor.photo.isReadOnly ? {} : work
    return moveLayers(editor, from, event.shiftKey)
  }

  /** Two fingers zoom and move the view, whatever the tool. */
  function pinch(): Partial<Press> | undefined {
    const [first, second] = [...fingers.current.values()]
    if (!first || !second) return undefined
    const measure = () => {
      const [one = first, other = second] = [...fingers.current.values()]
      return {
        middle: { x: (one.x + other.x) / 2, y: (one.y + other.y) / 2 },
        distance: Math.max(1, Math.hypot(one.x - other.x, one.y - other.y)),
      }
    }
    const start = { view: editor.view.get(), ...measure() }
    return {
      move: () => {
        const { middle, distance } = measure()
        const zoomed = zoomAround(start.view, (start.view.zoom * distance) / start.distance, start.middle)
        editor.view.set({
          ...zoomed,
          x: zoomed.x + middle.x - start.middle.x,
          y: zoomed.y + middle.y - start.middle.y,
        })
      },
    }
  }

  return {
    onPointerDown(event: ReactPointerEvent<HTMLElement>) {
      if (event.button > 1) return
      const from = pointOf(event.currentTarget, event)
      event.currentTarget.setPointerCapture(event.pointerId)
      fingers.current.set(event.pointerId, from)
      const first = press.current
      if (fingers.current.size === 2 && first?.hasMoved && !first.isExact) first.end?.(true, first.from)
      else if (fingers.current.size === 2) first?.giveUp?.()
      const isPinching = fingers.current.size > 1
      press.current = { from, hasMoved: isPinching, ...(pinch() ?? begin(event, from)) }
    },
    onPointerMove(event: ReactPointerEvent<HTMLElement>) {
      const now = press.current
      if (!now || !fingers.current.has(event.pointerId)) return
      const at = pointOf(event.currentTarget, event)
      fingers.current.set(event.pointerId, at)
      if (!now.hasMoved && !now.isExact && Math.hypot(at.x - now.from.x, at.y - now.from.y) < slack) return
      now.hasMoved = true
      const native = event.nativeEvent
      const all = now.isExact ? native.getCoalescedEvents() : []
      const stage = event.currentTarget
      const reported = (all.length > 0 ? all : [native]).map((one) => ({
        at: pointOf(stage, one),
        pressure: one.pressure,
      }))
      now.move?.(at, event, reported)
    },
    onLostPointerCapture(event: ReactPointerEvent<HTMLElement>) {
      if (!fingers.current.delete(event.pointerId)) return
      const now = press.current
      press.current = undefined
      now?.end?.(now.hasMoved, pointOf(event.currentTarget, event))
    },
    onDoubleClick(event: React.MouseEvent<HTMLElement>) {
      if (editor.tool.get() !== 'move') return
      const at = pointOf(event.currentTarget, event)
      const found = layerUnder(editor, at)
      if (found?.textData && !editor.photo.isReadOnly) writeIn(editor, found.id, toPhoto(editor.view.get(), at))
      if (!found?.children) return
      editor.entered.set(found.id)
      const inner = layerUnder(editor, at)
      editor.photo.chosen.set(new Set(inner ? [inner.id] : []))
    },
  }
}

/** Turning the wheel moves the view; with ⌘, or by a pinch on a touchpad, it zooms. */
export function followWheel(stage: HTMLElement, editor: PhotoEditor): () => void {
  const turn = (event: WheelEvent) => {
    event.preventDefault()
    const { view } = editor
    const now = view.get()
    const unit = event.deltaMode === WheelEvent.DOM_DELTA_LINE ? 16 : 1
    if (event.ctrlKey || event.metaKey) {
      const factor = Math.exp(-event.deltaY * unit * (Math.abs(event.deltaY) < 40 ? 0.01 : 0.002))
      view.set(zoomAround(now, now.zoom * factor, pointOf(stage, event)))
      return
    }
    const [aside, down] = event.shiftKey ? [event.deltaY, event.deltaX] : [event.deltaX, event.deltaY]
    view.set({ ...now, x: now.x - aside * unit, y: now.y - down * unit })
  }
  stage.addEventListener('wheel', turn, { passive: false })
  return () => stage.removeEventListener('wheel', turn)
}
