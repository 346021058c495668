import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { text } from '~/packages/core/text'
import { fittedText } from '~/shared/drawing/elements/text/fittedText'

const label = text('editor:history.fitText', 'Fit text')

/** Gives texts the largest size at which they fit their boxes. The boxes stay as they are. */
export async function fitTextToBox({ design }: Pick<CanvasEditor, 'design'>, ids: string[]): Promise<void> {
  // In a typeface that is still on its way every size would be wrong.
  await document.fonts.ready
  const { store, state } = design
  design.run(
    updateElements(
      store,
      state.get().pageId,
      ids,
      (element) => {
        const fitted = fittedText(element)
        return fitted && { ...fitted, autoHeight: false }
      },
      label,
    ),
  )
}
