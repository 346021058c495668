import { updatePage } from '~/modules/canvas/commands/pages'
import type { Guide } from '~/shared/drawing/page/designPage'
import { placeGuide } from '~/modules/canvas/document/guides'
import { useObservable } from '~/shared/editor/observable'
import { useCanvasEditor, useCurrentPage } from './CanvasEditorContext'
import { guidePreferences, setGuidePreferences } from './guidePreferences'

/** The guides of the open page. They are saved with it, and undone like all else. */
export function useCanvasGuides() {
  const { design } = useCanvasEditor()
  const page = useCurrentPage()
  const preferences = useObservable(guidePreferences)
  const guides = page?.guides ?? []
  const setGuides = (next: Guide[]) =>
    page && design.run(updatePage(page.id, { guides: next.length ? next : undefined }))
  return {
    ...preferences,
    guides,
    setGuides,
    setShowGuides: (showGuides: boolean) => setGuidePreferences({ showGuides }),
    setLockGuides: (lockGuides: boolean) => setGuidePreferences({ lockGuides }),
    addGuide(orientation: Guide['orientation']) {
      if (!page) return
      const most = orientation === 'horizontal' ? page.height : page.width
      setGuides([...guides, placeGuide(page, { id: crypto.randomUUID(), orientation, position: most / 2 })])
    },
    updateGuide(id: string, changes: Partial<Omit<Guide, 'id'>>) {
      if (!page) return
      const next = guides.map((guide) => (guide.id === id ? placeGuide(page, { ...guide, ...changes }) : guide))
      design.runLive(updatePage(page.id, { guides: next }))
    },
    deleteGuide: (id: string) => setGuides(guides.filter((guide) => guide.id !== id)),
    clearAllGuides: () => setGuides([]),
  }
}
