import { memo } from 'react'
import { WholePage } from '~/modules/create/services/page/WholePage'
import { useObservable, usePart } from '~/shared/editor/observable'
import type { Neighbour, StageView } from './stageView'

const NeighbourPage = memo(function NeighbourPage({ view, pageId, x, y }: Neighbour & { view: StageView }) {
  const page = usePart(view.design.store.pages, (pages) => pages.find(({ id }) => id === pageId))
  if (!page) return null
  const pages = view.design.store.pages.get()
  const number = { slideIndex: pages.indexOf(page), slideCount: pages.length }
  return (
    <div inert className="pointer-events-none absolute" style={{ left: x, top: y, width: page.width }}>
      <WholePage page={page} number={number} />
    </div>
  )
})

/** Other pages beside the open one, to look at only. */
export function NeighbourPages({ view }: { view: StageView }) {
  const neighbours = useObservable(view.neighbours)
  return neighbours.map((neighbour) => <NeighbourPage key={neighbour.pageId} view={view} {...neighbour} />)
}
