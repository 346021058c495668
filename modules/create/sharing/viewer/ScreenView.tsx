import type { DesignPage } from '~/shared/drawing/page/designPage'
import { withoutEmptyPlaces } from '~/shared/drawing/page/emptyPlaces'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { frameAsPage } from '~/shared/drawing/page/framesOn'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { LivePage } from '~/shared/drawing/page/LivePage'
import { boxOfScreen, type PresenterScreen } from '~/modules/create/services/visitors/sharedDesign'

type Props = {
  screen: PresenterScreen
  page: DesignPage
  pageCount: number
  urls: Record<string, string>
  /** Undefined for a picture of it, on which nothing moves. */
  isCurrent?: boolean
}

/** One screen, as wide as its place: the page behind it is moved until the screen's part of it shows. */
export function ScreenView({ screen, page: stored, pageCount, urls, isCurrent }: Props) {
  const { frame } = screen
  // Of thousands of elements only those in the frame are drawn.
  const isAlone = !!frame && !!stored.isEndless
  const page = withoutEmptyPlaces(isAlone ? frameAsPage(stored, { type: 'frame', ...frame }) : framedPage(stored))
  const { x, y, width, height } = boxOfScreen(screen, stored)
  const { origin = isAlone ? { x, y } : { x: 0, y: 0 } } = page
  const percent = (part: number, whole: number) => `${(part / whole) * 100}%`
  const shown = {
    page,
    number: { slideIndex: screen.pageIndex, slideCount: pageCount },
    resolveStorageUrl: (key: string) => urls[key],
  }
  return (
    <div className="relative w-full overflow-hidden" style={{ aspectRatio: `${width} / ${height}` }}>
      <div
        className="absolute"
        style={{
          width: percent(page.width, width),
          left: percent(origin.x - x, width),
          top: percent(origin.y - y, height),
        }}
      >
        {isCurrent === undefined ? <WholePage {...shown} /> : <LivePage isPlaying={isCurrent} {...shown} />}
      </div>
    </div>
  )
}
