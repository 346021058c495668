import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { groundOfText } from '~/modules/canvas/text/groundOfText'
import type { CanvasElement } from '~/shared/drawing/page/element'

/** In what charts and tables begin: the colours of the brand, as they are seen in the middle of the open page. */
export function useBrandLookHere() {
  const { design } = useCanvasEditor()
  return () => {
    const { brandColors: colors, pageId } = design.state.get()
    const page = design.store.page(pageId)
    if (!page) return { colors }
    const size = { width: 1, height: 1 }
    const middle: CanvasElement = { id: 'new', type: 'rectangle', x: page.width / 2, y: page.height / 2, ...size }
    return {
      colors,
      ground: groundOfText(middle, { ...page, elements: [...page.elements, middle] }, design.store.find),
    }
  }
}
