/*
 * Decides what a press begins by asking in a fixed order, where the first answer wins: panning,
 * the drawing tools, then for the select tool points being edited, board pages, handles, the crop,
 * a double click, the element hit and last the empty ground. Changing the order changes which of
 * several things lying on top of each other gets the press. No gesture comes back when the press
 * has done its work at once or hit something fixed. Choosing by click is passed along as a
 * function, since only the release tells a click from a drag.
 */
import type { Point } from '~/shared/drawing/page/element'
import type { Tool } from '~/modules/canvas/editor/editorState'
import type { Handle } from '~/modules/canvas/stage/resizeRules'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { chosenAt, goIn, isScreen, isWaiting } from '~/modules/canvas/stage/targets'
import { connectorGesture } from './connectorGesture'
import { cropGesture } from './cropGesture'
import { startBoardPageDrag } from './startBoardPageDrag'
import type { Gesture, Keys } from './gesture'
import { eraserGesture, lassoGesture, pencilGesture } from './freehandGestures'
import { guideGesture, newGuideGesture } from './guideGesture'
import { linkGesture } from './linkGesture'
import { moveGesture } from './moveGesture'
import { resizeGesture } from './resizeGesture'
import { drawGesture, type MakeElement } from './drawGesture'
import type { Pen } from './penGesture'
import { areaGesture, panGesture } from './selectGestures'
import { slantGesture, turnGesture } from './turnGesture'

export type Press = {
  target: EventTarget | null
  screen: Point
  world: Point
  keys: Keys
  isTouch: boolean
  /** The middle button, or the space bar held. */
  isPanning: boolean
  isDouble: boolean
}

const isEdge = (handle: Handle): handle is 'n' | 's' | 'e' | 'w' => handle.length === 1

function handleGesture(view: StageView, node: Element, { world, keys }: Press): Gesture | undefined {
  // A fixed handle swallows the press, so that it doesn't reach the element beneath.
  if (node.getAttribute('data-handle') === 'fixed') return undefined
  const { selectedIds } = view.design.state.get()
  if (node.getAttribute('data-handle') === 'turn') return turnGesture(view, selectedIds, world)
  if (node.getAttribute('data-handle') === 'link') return linkGesture(view, selectedIds[0] ?? '')
  const end = node.getAttribute('data-end')
  const [connectorId] = selectedIds
  if (connectorId && (end === 'from' || end === 'to')) return connectorGesture(view, world, { id: connectorId, end })
  const guideId = node.getAttribute('data-guide')
  if (guideId) return guideGesture(view, guideId)
  if (node.getAttribute('data-handle') === 'ruler')
    return newGuideGesture(view, node.getAttribute('data-orientation') === 'vertical')
  // Whatever gets this far is taken for a resize handle, so another kind of handle needs its own
  // branch above.
  const handle = node.getAttribute('data-direction') as Handle
  const [only] = selectedIds
  if (only && selectedIds.length === 1 && isEdge(handle) && keys.command && keys.shift) {
    return slantGesture(view, only, handle, world)
  }
  return resizeGesture(view, selectedIds, handle, world)
}

/** A click without Shift on one of several chosen elements chooses that one; with Shift it leaves the others. */
function onElement(view: StageView, id: string, press: Press): Gesture {
  const { design } = view
  const { selectedIds, enteredId, isAdding } = design.state.get()
  const wasChosen = selectedIds.includes(id)
  // The entered element stays entered only if the pressed one lies directly in it.
  const entered = design.store.find(id)?.parentId === enteredId ? enteredId : undefined
  const click = () => {
    // Goes by the choice at the time of the press: with a and b chosen, Shift on b leaves a, and
    // Shift on c gives a, b and c.
    if (press.keys.shift || isAdding)
      design.select(wasChosen ? selectedIds.filter((one) => one !== id) : [...selectedIds, id], entered)
    else design.select([id], entered)
  }
  const tap = () => {
    // What waits for its words is written with one click.
    if (isWaiting(design.store.find(id)) && !press.keys.shift && !design.isReadOnly) goIn(design, [id])
    else click()
  }
  // A finger moves only what is chosen: it passes over the page to look around.
  if (design.isReadOnly || (press.isTouch && !wasChosen)) return panGesture(view, press.screen, tap)
  // On the ground of a frame one draws around what lies there; once it is chosen, it moves.
  if (!wasChosen && isScreen(design, design.store.find(id)))
    return areaGesture(view, press.world, press.keys.shift, click)
  // Choosing on the press lets one movement choose and drag. An element that was chosen already
  // waits for the release, so several can be dragged together without losing the others.
  if (!wasChosen) click()
  // Read anew, because the click above may just have changed the choice.
  const moved = press.keys.shift && wasChosen ? selectedIds : design.state.get().selectedIds
  const gesture = moveGesture(view, moved, press.world)
  return {
    ...gesture,
    // Without movement the move is cancelled and the press counts as a click. An element chosen by
    // this very press needs no second click, unless it waits for its words.
    end(isMoved) {
      if (isMoved) return gesture.end(true)
      gesture.cancel()
      return wasChosen || isWaiting(design.store.find(id)) ? tap() : undefined
    },
  }
}

const freehand: Partial<Record<Tool, (view: StageView, start: Point) => Gesture>> = {
  pencil: pencilGesture,
  eraser: eraserGesture,
  lasso: lassoGesture,
}

/** What a press begins, by the tool and by what is under the pointer. */
export function pressGesture(view: StageView, press: Press, make: MakeElement, pen: Pen): Gesture | undefined {
  const { design } = view
  const { tool } = design.state.get()
  // Comes before the tools, so the space bar and the middle button pan with each of them.
  if (press.isPanning || tool === 'pan') return panGesture(view, press.screen)
  if (tool === 'pen') return pen.press(press.world, press.keys, press.isDouble, press.isTouch)
  if (tool === 'connector') return connectorGesture(view, press.world)
  if (tool !== 'select') return (freehand[tool] ?? drawGesture)(view, press.world, tool, make)
  const onPoints = view.pointEditing?.press(press)
  if (onPoints) return onPoints
  const onBoard = startBoardPageDrag(view, press)
  // The answer 'opened' means the press is used up without a gesture; no answer means the search
  // goes on.
  if (onBoard) return onBoard === 'opened' ? undefined : onBoard
  const handle = press.target instanceof Element ? press.target.closest('[data-handle]') : null
  if (handle) return handleGesture(view, handle, press)
  const path = view.elementsAt(press.target, press.world)
  const { croppingId } = design.state.get()
  // A press beside the cropped element falls through and is treated like any other.
  if (croppingId && path.includes(croppingId)) return cropGesture(view, croppingId, press.world)
  if (press.isDouble && path.length) {
    goIn(design, path, press.target)
    return undefined
  }
  const id = chosenAt(design, path)
  if (id) return onElement(view, id, press)
  // A finger on empty ground pans, and only a tap clears the choice; a mouse draws an area
  // instead.
  if (press.isTouch) return panGesture(view, press.screen, () => design.select([]))
  return areaGesture(view, press.world, press.keys.shift)
}
