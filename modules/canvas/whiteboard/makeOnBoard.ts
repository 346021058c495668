import { addElements } from '~/modules/canvas/commands/changeElements'
import { changeOf, type ElementChange } from '~/modules/canvas/document/canvasAction'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { Tool } from '~/modules/canvas/editor/editorState'
import { boxOf, type Drawn } from '~/modules/canvas/stage/gestures/drawGesture'
import { putInto } from '~/modules/canvas/stage/putInto'
import { translations } from '~/packages/core/translations'
import { text } from '~/packages/core/text'
import { getOmnarSession } from '~/packages/db/sessionStore'
import type { Box, CanvasElement, Point } from '~/shared/drawing/page/element'
import { showToast } from '~/shared/ui/showToast'
import { voteWith } from './voting'
import {
  createBoxShape,
  createSection,
  createShape,
  createStamp,
  createStickyNote,
  firstNoteColor,
  noteSizes,
  stampEmojis,
} from './whiteboardElements'

const sectionSize = { width: 640, height: 520 }
const shapeSize = 180

const around = ({ x, y }: Point, { width, height }: { width: number; height: number }): Box => ({
  x: Math.round(x - width / 2),
  y: Math.round(y - height / 2),
  width,
  height,
})

/** What a new section or frame surrounds belongs to it from now on. */
export function takenIn({ design, view }: CanvasEditor, section: CanvasElement, box: Box): ElementChange[] {
  const { store, state } = design
  const boxes = view.boxes()
  return store.memberIds(state.get().pageId).flatMap((id) => {
    const [element, own] = [store.find(id), boxes.boxOf(id)]
    const isInside =
      own &&
      own.x >= box.x &&
      own.y >= box.y &&
      own.x + own.width <= box.x + box.width &&
      own.y + own.height <= box.y + box.height
    if (!element || !isInside || element.locked || ['connector', 'section'].includes(element.type)) return []
    return changeOf(element, { parentId: section.id, x: (element.x ?? 0) - box.x, y: (element.y ?? 0) - box.y })
  })
}

/** A box with a label, which is marked so that another one can be typed. */
export function addBox(editor: CanvasEditor, label: string, at: Point): void {
  const { design } = editor
  const { x, y, width, height } = around(at, { width: 220, height: 110 })
  const box = putInto(editor.view, createBoxShape(crypto.randomUUID(), x, y, width, height, label, '#ffffff'), at)
  design.commitInteraction()
  design.runLive(addElements(design.state.get().pageId, [box]))
  editor.setPendingEditTextId(box.id)
}

const writtenAtOnce = new Set<Tool>(['sticky', 'section', 'rectangle', 'ellipse'])

/** What a tool of a whiteboard makes; nothing for those that it shares with other designs. */
function newElement(editor: CanvasEditor, tool: Tool, drawn: Drawn | undefined, at: Point): CanvasElement | undefined {
  const { note, stamp } = editor.design.state.get()
  const id = crypto.randomUUID()
  const box = drawn && boxOf(drawn)
  switch (tool) {
    case 'sticky': {
      const { color = firstNoteColor, size = 'M' } = note ?? {}
      const { x, y } = around(at, noteSizes[size])
      return putInto(editor.view, createStickyNote(id, x, y, '', color, size), at)
    }
    case 'section':
      return createSection(id, box ?? around(at, sectionSize), translations.t('editor:i18n.section', 'Section'))
    case 'rectangle':
    case 'ellipse': {
      const place = box ?? around(at, { width: shapeSize, height: shapeSize })
      const middle = { x: place.x + place.width / 2, y: place.y + place.height / 2 }
      return putInto(editor.view, createShape(id, tool === 'ellipse' ? 'circle' : 'rectangle', place), middle)
    }
    case 'stamp': {
      const { emoji = stampEmojis[0]?.emoji ?? '', size = 48 } = stamp ?? {}
      const { x, y } = around(at, { width: size, height: size })
      return putInto(editor.view, createStamp(id, emoji, x, y, size), at)
    }
    default:
      return undefined
  }
}

/** Adds what a tool of a whiteboard has drawn. Whatever takes words is written at once. */
export function makeOnBoard(editor: CanvasEditor, tool: Tool, drawn: Drawn | undefined, at: Point): boolean {
  const { design } = editor
  const { pageId } = design.state.get()
  design.commitInteraction()
  const made = newElement(editor, tool, drawn, at)
  if (!made) return false
  const element = tool === 'stamp' ? voteWith(design, made, getOmnarSession()?.user_id ?? '') : made
  if (element === 'taken back') return true
  if (element === 'full') {
    showToast({ kind: 'info', title: translations.t('editor:whiteboard.noVotesLeft', 'You have given all your votes') })
    return true
  }
  const { actions } = addElements(pageId, [element])
  const changes = tool === 'section' ? takenIn(editor, element, drawn ? boxOf(drawn) : around(at, sectionSize)) : []
  if (changes.length) actions.push({ type: 'BULK_UPDATE_ELEMENT', pageId, changes })
  const change = { label: text('editor:history.add', 'Add'), actions }
  if (!writtenAtOnce.has(tool)) {
    // Whoever puts one stamp somewhere goes on with the next.
    design.run(change)
    return true
  }
  // What is written into it belongs to the same step of undo.
  design.runLive(change)
  if (design.store.find(element.id)) editor.setPendingEditTextId(element.id)
  return true
}
