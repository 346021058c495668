import { memo } from 'react'
import { StaticPageView } from '~/modules/create/services/page/StaticPageView'
import { useObservable, usePart } from '~/shared/editor/observable'
import type { Neighbour, StageView } from './stageView'

const NeighbourPage = memo(function NeighbourPage({ view, pageId, x, y }: Neighbour & { view: StageView }) {
  const page = usePart(view.design.store.pages, (pages) => pages.find(({ id }) => id === pageId))
  if (!page) return null
  const { elements, width, height, background } = page
  return (
    <div inert className="pointer-events-none absolute" style={{ left: x, top: y, width }}>
      <StaticPageView elements={elements} canvasWidth={width} canvasHeight={height} background={background} />
    </div>
  )
})

/** Other pages beside the open one, to look at only. */
export function NeighbourPages({ view }: { view: StageView }) {
  const neighbours = useObservable(view.neighbours)
  return neighbours.map((neighbour) => <NeighbourPage key={neighbour.pageId} view={view} {...neighbour} />)
}
