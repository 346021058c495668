import { addElements } from '~/modules/canvas/commands/changeElements'
import { changeOf } from '~/modules/canvas/document/canvasAction'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { overlaps } from '~/shared/drawing/vectors/geometry'
import { createStickyNote } from './whiteboardElements'

const gap = 20
/** Further on than so many notes nobody looks for the next one. */
const longestRow = 60

const boxIn = ({ x = 0, y = 0, width = 0, height = 0 }: CanvasElement) => ({ x, y, width, height })

/** The free place beside a note, at the end of a section's row in the next one. */
function placeBeside(note: CanvasElement, others: CanvasElement[], section: CanvasElement | undefined) {
  const start = boxIn(note)
  const taken = others.filter(({ type }) => type !== 'connector' && type !== 'section').map(boxIn)
  const first = Math.min(
    start.x,
    ...taken.filter(({ y }) => Math.abs(y - start.y) < start.height / 2).map(({ x }) => x),
  )
  let place = start
  for (let step = 0; step < longestRow; step += 1) {
    place = { ...place, x: place.x + start.width + gap }
    if (section && place.x + place.width > (section.width ?? 0))
      place = { ...place, x: first, y: place.y + start.height + gap }
    const now = place
    if (!taken.some((box) => overlaps(box, now))) return place
  }
  return place
}

/** The next note beside the chosen one, in the same colour and size, ready to be written. False where none is chosen. */
export function createNextNote(editor: CanvasEditor): boolean {
  const { design } = editor
  const { pageId, selectedIds, editingId } = design.state.get()
  const note = design.store.find(editingId ?? selectedIds[0] ?? '')
  if (note?.type !== 'sticky' || design.isReadOnly) return false
  design.commitInteraction()
  const section = note.parentId ? design.store.find(note.parentId) : undefined
  const place = placeBeside(note, design.store.members(pageId, note.parentId ?? ''), section)
  const { stickyColor = '', stickySize = 'M', fontSize, parentId } = note
  const { width, height } = place
  const next: CanvasElement = {
    ...createStickyNote(crypto.randomUUID(), place.x, place.y, '', stickyColor, stickySize),
    width,
    height,
    fontSize,
    ...(parentId && { parentId }),
  }
  const change = addElements(pageId, [next])
  const bottom = place.y + height + gap
  // A section grows with what is written in it.
  if (section && bottom > (section.height ?? 0))
    change.actions.push({ type: 'BULK_UPDATE_ELEMENT', pageId, changes: [changeOf(section, { height: bottom })] })
  design.runLive(change)
  editor.setPendingEditTextId(next.id)
  editor.view.reveal(next.id)
  return true
}
