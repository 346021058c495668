import { PageList } from '~/modules/canvas/editor/pages/PageList'

/** All pages of the design, in the groups of the file from which they came. */
export function PagesPanel() {
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <PageList isPanel />
    </div>
  )
}
