import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { FrameList } from '~/modules/canvas/editor/pages/FrameList'
import { PageList } from '~/modules/canvas/editor/pages/PageList'

/** All pages of the design, in the groups of the file from which they came. */
export function PagesPanel() {
  if (useCanvasEditor().isOpenCanvas) return <FrameList />
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <PageList isPanel />
    </div>
  )
}
