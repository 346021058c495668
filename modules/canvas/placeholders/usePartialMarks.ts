import { useEffect } from 'react'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { rangeOf } from '~/shared/drawing/elements/text/textPlaces'
import { writtenTags } from '~/shared/editor/placeholders/writtenTags'
import { usePart } from '~/shared/editor/observable'

const name = 'canvas-placeholder'

/** Marks the tags within texts of the open page. The browser draws the marks with the words, so moving the page costs nothing. */
export function usePartialMarks(): void {
  const { view, design } = useCanvasEditor()
  // A text is drawn anew once nobody writes in it any more.
  const editingId = usePart(design.state, (state) => state.editingId)
  const { currentPage } = useCanvasEditorState()
  useEffect(() => {
    const highlights = globalThis.CSS?.highlights
    const tagged = (currentPage?.elements ?? []).filter(({ text }) => writtenTags(text).length > 0)
    if (!highlights || tagged.length === 0) return undefined
    let frame = 0
    const mark = () => {
      const ranges = tagged.flatMap(({ id, text }) => {
        const root = view.preview.nodeOf(id)?.querySelector('[data-rich-text-root]')
        return root ? writtenTags(text).map((place) => rangeOf(root, place)) : []
      })
      highlights.set(name, new Highlight(...ranges))
    }
    // Texts are drawn as they come into view, and with the frame after a change.
    const markSoon = () => {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(mark)
    }
    markSoon()
    const stop = view.visible.ids.subscribe(markSoon)
    return () => {
      stop()
      cancelAnimationFrame(frame)
      highlights.delete(name)
    }
  }, [view, currentPage, editingId])
}
