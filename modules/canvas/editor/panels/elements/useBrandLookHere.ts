import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { colorOfGround } from '~/modules/canvas/text/groundOfText'

/** In what charts and tables begin: the colours of the brand, as they are seen on the open page. */
export function useBrandLookHere() {
  const { design } = useCanvasEditor()
  return () => {
    const { brandColors: colors, pageId } = design.state.get()
    const page = design.store.page(pageId)
    return { colors, ground: page && colorOfGround(undefined, page) }
  }
}
