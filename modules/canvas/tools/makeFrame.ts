import { addElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { takenIn } from '~/modules/canvas/whiteboard/makeOnBoard'
import { translations } from '~/packages/core/translations'
import { text } from '~/packages/core/text'
import type { Box, CanvasElement, Point } from '~/shared/drawing/page/element'

/** A white frame, as large as a screen where it was not drawn. What it surrounds belongs to it from now on. */
export function makeFrame(editor: CanvasEditor, drawn: Box | undefined, at: Point): void {
  const { design, pageBox } = editor
  const { store, state } = design
  const { pageId } = state.get()
  const { width, height } = pageBox()
  const place = drawn ?? { x: at.x - width / 2, y: at.y - height / 2, width, height }
  const box = { x: Math.round(place.x), y: Math.round(place.y), width: place.width, height: place.height }
  const count = store.members(pageId, '').filter(({ type }) => type === 'frame').length
  const frame: CanvasElement = {
    id: crypto.randomUUID(),
    type: 'frame',
    name: translations.t('editor:frames.numbered', 'Frame {{number}}', { number: count + 1 }),
    ...box,
    fill: '#ffffff',
    frameConfig: { isTopLevel: true },
  }
  design.commitInteraction()
  const { actions } = addElements(pageId, [frame])
  const changes = takenIn(editor, frame, box)
  if (changes.length > 0) actions.push({ type: 'BULK_UPDATE_ELEMENT', pageId, changes })
  design.run({ label: text('editor:history.add', 'Add'), actions }, [frame.id])
  design.update({ tool: 'select' })
}
