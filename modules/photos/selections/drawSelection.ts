import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Press } from '~/modules/photos/stage/useStageGestures'
import { toPhoto } from '~/modules/photos/stage/view'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { changeSelection, deselect, keepSelection, select } from './selectionCommands'
import type { SelectionMode } from './photoSelection'
import { lookAtPhoto } from './seenPixels'

/** The outline that somebody is drawing, in pixels of the photo. */
export type DrawnOutline =
  | { kind: 'rectangle' | 'ellipse'; box: Box }
  | { kind: 'line'; points: Point[] }
  /** Where a brush has been that does its work at the end. */
  | { kind: 'stroke'; points: Point[]; width: number }

const boxBetween = (from: Point, to: Point, isEven: boolean): Box => {
  const side = Math.max(Math.abs(to.x - from.x), Math.abs(to.y - from.y))
  const x = isEven ? from.x + Math.sign(to.x - from.x) * side : to.x
  const y = isEven ? from.y + Math.sign(to.y - from.y) * side : to.y
  return { x: Math.min(from.x, x), y: Math.min(from.y, y), width: Math.abs(x - from.x), height: Math.abs(y - from.y) }
}

/** Shift adds and Alt takes away, whatever is set. */
export const modeOf = (
  { toolOptions }: PhotoEditor,
  { shiftKey, altKey }: { shiftKey: boolean; altKey: boolean },
): SelectionMode => (shiftKey ? 'add' : altKey ? 'subtract' : toolOptions.get().selectionMode)

export function drawMarquee(
  editor: PhotoEditor,
  kind: 'rectangle' | 'ellipse',
  from: Point,
  event: PointerEvent,
): Partial<Press> {
  const { view, outline, toolOptions } = editor
  const start = toPhoto(view.get(), from)
  const mode = modeOf(editor, event)
  return {
    // The keys of the beginning say what becomes of it; pressed later, Shift keeps the sides even.
    move: (at, { shiftKey }) =>
      outline.set({ kind, box: boxBetween(start, toPhoto(view.get(), at), shiftKey && !event.shiftKey) }),
    giveUp: () => outline.set(undefined),
    end: (hasMoved) => {
      const drawn = outline.get()
      outline.set(undefined)
      if (!hasMoved) deselect(editor)
      else if (drawn && 'box' in drawn)
        void select(editor, { by: kind, box: drawn.box, mode, feather: toolOptions.get().feather })
    },
  }
}

export function drawLasso(editor: PhotoEditor, from: Point, event: PointerEvent): Partial<Press> {
  const { view, outline, toolOptions } = editor
  const points = [toPhoto(view.get(), from)]
  const mode = modeOf(editor, event)
  return {
    move(at) {
      points.push(toPhoto(view.get(), at))
      outline.set({ kind: 'line', points: [...points] })
    },
    giveUp: () => outline.set(undefined),
    end(hasMoved) {
      outline.set(undefined)
      if (!hasMoved) deselect(editor)
      else void select(editor, { by: 'lasso', points, mode, feather: toolOptions.get().feather })
    },
  }
}

const polygonModes = new WeakMap<PhotoEditor, SelectionMode>()

/** Closes the lasso with straight edges; what was not drawn yet goes away. */
export function closePolygon(editor: PhotoEditor): boolean {
  const { outline, toolOptions } = editor
  const drawn = outline.get()
  if (drawn?.kind !== 'line') return false
  outline.set(undefined)
  const { points } = drawn
  if (points.length > 2) {
    const mode = polygonModes.get(editor) ?? 'new'
    void select(editor, { by: 'lasso', points, mode, feather: toolOptions.get().feather })
  }
  return true
}

/** How near to the first corner a click closes the outline, on the screen. */
const near = 10

/** Each click sets a corner; one on the first corner, a double click or Enter closes the outline. */
export function drawPolygon(editor: PhotoEditor, event: PointerEvent): Partial<Press> {
  const { view, outline } = editor
  return {
    end(_, at) {
      const corner = toPhoto(view.get(), at)
      const drawn = outline.get()
      const points = drawn?.kind === 'line' ? drawn.points : []
      const [first] = points
      if (!first) polygonModes.set(editor, modeOf(editor, event))
      const away = first ? Math.hypot(first.x - corner.x, first.y - corner.y) * view.get().zoom : Infinity
      const last = points.at(-1)
      const isDouble = last && Math.hypot(last.x - corner.x, last.y - corner.y) * view.get().zoom < 3
      if (points.length > 2 && (away < near || isDouble)) closePolygon(editor)
      else if (!isDouble) outline.set({ kind: 'line', points: [...points, corner] })
    },
  }
}

/** Selects what the brush is drawn over, whatever is seen there. */
export function brushArea(editor: PhotoEditor, from: Point, event: PointerEvent): Partial<Press> {
  const { view, brush, outline } = editor
  const { size, hardness } = brush.get()
  const points = [toPhoto(view.get(), from)]
  const mode = modeOf(editor, event)
  const show = () => outline.set({ kind: 'stroke', points: [...points], width: size })
  show()
  return {
    isExact: true,
    move(_, _event, reported) {
      points.push(...reported.map(({ at }) => toPhoto(view.get(), at)))
      show()
    },
    giveUp: () => outline.set(undefined),
    end() {
      outline.set(undefined)
      void select(editor, { by: 'brush', points, radius: size / 2, hardness: hardness / 100, mode })
    },
  }
}

/** Selects a thing by brushing over it. */
export function brushOverThing(editor: PhotoEditor, from: Point, event: PointerEvent): Partial<Press> {
  const { view, brush, selection } = editor
  const before = selection.get()
  const first = modeOf(editor, event)
  let next: Point | undefined = toPhoto(view.get(), from)
  let isFirst = true
  /** One place after the other: those that come while the worker is busy are left out, but for the last. */
  async function follow(): Promise<void> {
    await lookAtPhoto(editor)
    while (next) {
      const at = next
      next = undefined
      const mode = first === 'subtract' ? first : isFirst ? first : 'add'
      isFirst = false
      await changeSelection(editor, { by: 'thing', at, radius: brush.get().size / 2, mode })
    }
  }
  let work = follow()
  let isBusy = true
  const rest = () => (isBusy = false)
  work.then(rest, rest)
  return {
    isExact: true,
    move(at) {
      next = toPhoto(view.get(), at)
      if (isBusy) return
      isBusy = true
      work = follow()
      work.then(rest, rest)
    },
    end: () => void work.catch(() => undefined).then(() => keepSelection(editor, before)),
  }
}
