import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { usePart } from '~/shared/editor/observable'

/** The cell of a chart that somebody wants to write in. */
export function useAskedCell() {
  const { design } = useCanvasEditor()
  const asked = usePart(design.state, ({ cell }) => cell)
  return { asked, onAsked: () => design.update({ cell: undefined }) }
}
