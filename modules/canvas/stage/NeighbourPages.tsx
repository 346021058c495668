import { memo, useEffect, useState } from 'react'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { drawPagePicture } from '~/shared/drawing/page/drawPagePicture'
import { PageBackgroundView } from '~/shared/drawing/page/PageBackgroundView'
import type { PageNumber } from '~/shared/drawing/page/WholePage'
import { useObservable, usePart } from '~/shared/editor/observable'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import type { Neighbour, StageView } from './stageView'

const widest = 1600
/** Whoever goes on to the next colours sooner sees the other pages in those. */
const patience = 150

const pictures = new WeakMap<DesignPage, { number: string; picture: Promise<string> }>()
let last: Promise<unknown> = Promise.resolve()

/** One after the other, and once for as long as a page stays as it is. */
function pictureOf(page: DesignPage, { slideIndex, slideCount }: PageNumber): Promise<string> {
  const number = `${slideIndex} ${slideCount}`
  const known = pictures.get(page)
  if (known?.number === number) return known.picture
  const draw = () => drawPagePicture(page, Math.min(page.width, widest), { slideIndex, slideCount })
  const picture = last.then(draw, draw)
  last = picture
  pictures.set(page, { number, picture })
  return picture
}

/** A picture costs the same however much lies on the page. */
function PagePicture({ page, slideIndex, slideCount, isTried }: PageNumber & { page: DesignPage; isTried: boolean }) {
  const [picture, setPicture] = useState<string>()
  useEffect(() => {
    let isOver = false
    const draw = () =>
      pictureOf(page, { slideIndex, slideCount }).then(
        (drawn) => isOver || setPicture(drawn),
        (error) => console.warn('A page of the board could not be drawn:', error),
      )
    const timer = setTimeout(draw, isTried ? patience : 0)
    return () => {
      clearTimeout(timer)
      isOver = true
    }
  }, [page, slideIndex, slideCount, isTried])
  return picture && <img alt="" src={picture} className="size-full" />
}

const NeighbourPage = memo(function NeighbourPage({ view, pageId, x, y }: Neighbour & { view: StageView }) {
  const { pages } = view.design.store
  const own = usePart(pages, (all) => all.find(({ id }) => id === pageId))
  const look = useObservable(view.design.pageLook)
  const page = own && look ? look(own) : own
  const slideIndex = usePart(pages, (all) => all.findIndex(({ id }) => id === pageId))
  const slideCount = usePart(pages, ({ length }) => length)
  if (!page) return null
  const { width, height, background } = page
  return (
    <div
      inert
      data-neighbour={pageId}
      className="pointer-events-none absolute shadow-md"
      style={{ left: x, top: y, width, height }}
    >
      <PageBackgroundView background={background} />
      <WhenSeen className="absolute inset-0">
        {() => <PagePicture {...{ page, slideIndex, slideCount }} isTried={look !== undefined} />}
      </WhenSeen>
    </div>
  )
})

/** Other pages beside the open one, to look at only. */
export function NeighbourPages({ view }: { view: StageView }) {
  const neighbours = useObservable(view.neighbours)
  return neighbours.map((neighbour) => <NeighbourPage key={neighbour.pageId} view={view} {...neighbour} />)
}
