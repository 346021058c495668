import { copyElements, pasteElements } from '~/modules/canvas/commands/copyElements'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { contentBox } from '~/shared/drawing/page/framedPage'
import { repairElementIds } from '~/shared/drawing/page/repairIds'
import type { CanvasElement } from '~/shared/drawing/page/element'

/** Puts copies of elements into the middle of the view, as one step. What names each other among them still does. */
export function insertInView({ design, seen, focus }: StageView, made: CanvasElement[]): boolean {
  const elements = repairElementIds(made)
  const box = contentBox({ id: '', name: '', width: 0, height: 0, elements })
  const view = seen()
  if (!box) return false
  const way = {
    x: Math.round(view.x + view.width / 2 - box.width / 2 - box.x),
    y: Math.round(view.y + view.height / 2 - box.height / 2 - box.y),
  }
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
