import { copyElements, pasteElements } from '~/modules/canvas/commands/copyElements'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { contentBox } from '~/shared/drawing/page/framedPage'
import { repairElementIds } from '~/shared/drawing/page/repairIds'
import type { CanvasElement, Point } from '~/shared/drawing/page/element'
import { type Box, overlaps } from '~/shared/drawing/vectors/geometry'

/** Where elements lie, and the way from there into the middle of a view or a page; nothing where there are none. */
function wayInto(room: Box, elements: CanvasElement[]) {
  const box = contentBox({ id: '', name: '', width: 0, height: 0, elements })
  const x = Math.round(room.x + room.width / 2 - (box?.width ?? 0) / 2 - (box?.x ?? 0))
  const y = Math.round(room.y + room.height / 2 - (box?.height ?? 0) / 2 - (box?.y ?? 0))
  return box && { box, way: { x, y } }
}

/** The way of copies that are put down beside where they were taken; into the middle where nobody would see them there. */
export function wayOfCopies(room: Box, elements: CanvasElement[], step: number): Point {
  const found = wayInto(room, elements)
  const beside = { x: step, y: step }
  if (!found) return beside
  const { box, way } = found
  return overlaps({ ...box, x: box.x + step, y: box.y + step }, room) ? beside : { x: way.x + step, y: way.y + step }
}

/** Puts copies of elements into the middle of the view, as one step. What names each other among them still does. */
export function insertInView(stage: StageView, made: CanvasElement[]): boolean {
  const { design, focus } = stage
  const elements = repairElementIds(made)
  const view = stage.seen()
  const found = wayInto(view, elements)
  if (!found) return false
  const { box, way } = found
  design.commitInteraction()
  const copied = copyElements(elements, way)
  const isDone = design.run(pasteElements(design.state.get().pageId, copied))
  design.update({ tool: 'select', selectedIds: [] })
  if (box.width > view.width || box.height > view.height)
    focus({ x: box.x + way.x, y: box.y + way.y, width: box.width, height: box.height })
  return isDone
}

/** Inserts a built-in template by its id; nothing for one that nobody knows. */
export const templateInsertion = (view: StageView, boardId: string) => ({
  async onInsertTemplate(templateId: string): Promise<void> {
    const { boardTemplates } = await import('./templates/boardTemplates')
    const template = boardTemplates.find(({ id }) => id === templateId)
    if (!template) return
    const { trackBoardEvent } = await import('./trackBoardEvent')
    void trackBoardEvent('template_used', { boardId, templateId, details: { templateName: template.name.english } })
    insertInView(view, template.elements())
  },
})
