import type { DesignPage } from '~/modules/create/services/page/designPage'
import { WholePage } from '~/modules/create/services/page/WholePage'
import { boxOfScreen, type PresenterScreen } from './sharedDesign'

type Props = { screen: PresenterScreen; page: DesignPage; pageCount: number; urls: Record<string, string> }

/** One screen, as wide as its place: the page behind it is moved until the screen's part of it shows. */
export function ScreenView({ screen, page, pageCount, urls }: Props) {
  const { x, y, width, height } = boxOfScreen(screen, page)
  const percent = (part: number, whole: number) => `${(part / whole) * 100}%`
  return (
    <div className="relative w-full overflow-hidden" style={{ aspectRatio: `${width} / ${height}` }}>
      <div
        className="absolute"
        style={{ width: percent(page.width, width), left: percent(-x, width), top: percent(-y, height) }}
      >
        <WholePage
          isLive
          page={page}
          number={{ slideIndex: screen.pageIndex, slideCount: pageCount }}
          resolveStorageUrl={(key) => urls[key]}
        />
      </div>
    </div>
  )
}
