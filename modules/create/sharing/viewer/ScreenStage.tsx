import { useEffect, useRef, type PointerEvent, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { Box, Point } from '~/shared/drawing/page/element'
import { usualFontSize } from '~/shared/drawing/page/framedPage'
import { classes } from '~/shared/ui/classes'
import { ScreenView } from './ScreenView'
import { boxOfScreen, type PresenterScreen } from '~/modules/create/services/visitors/sharedDesign'

type Props = {
  screens: PresenterScreen[]
  pages: DesignPage[]
  urls: Record<string, string>
  current: number
  onShow: (index: number) => void
  /** Where the pointer is on the page in view; null once it has left. */
  onPoint: (position: Point | null) => void
  /** Lies over the screen in view, in its exact size. */
  children?: ReactNode
}

function pointIn({ x, y, width, height }: Box, event: PointerEvent): Point {
  const room = event.currentTarget.getBoundingClientRect()
  return {
    x: Math.round(x + ((event.clientX - room.x) / room.width) * width),
    y: Math.round(y + ((event.clientY - room.y) / room.height) * height),
  }
}

/** Smaller letters of a large whiteboard cannot be read: one moves about on it instead. */
const smallest = 9
const narrowest = (page: DesignPage, { width }: Box, isBoard: boolean) =>
  isBoard ? Math.round(width * Math.min(1, smallest / usualFontSize(page))) : 0

function showMiddle(room: HTMLElement | null): void {
  room?.scrollTo((room.scrollWidth - room.clientWidth) / 2, (room.scrollHeight - room.clientHeight) / 2)
}

/**
 * One screen at a time, fitted to the window. They lie side by side and are swiped like any scrolled row; only the one in
 * view and its neighbours are drawn.
 */
export function ScreenStage({ screens, pages, urls, current, onShow, onPoint, children }: Props) {
  const { t } = useTranslation('sharing')
  const row = useRef<HTMLDivElement>(null)
  /** What was swiped to is on its way there; moving the row as well would tear it off the finger. */
  const swipedTo = useRef(0)
  useEffect(() => {
    if (swipedTo.current === current) return
    swipedTo.current = current
    row.current?.children[current]?.scrollIntoView({ behavior: 'instant', inline: 'center', block: 'nearest' })
  }, [current])

  const follow = () => {
    if (!row.current) return
    const { scrollLeft, clientWidth } = row.current
    // Counted from the right, and below zero, where people read from there.
    const index = Math.round(Math.abs(scrollLeft) / clientWidth)
    if (index === current || !screens[index]) return
    swipedTo.current = index
    onShow(index)
  }

  return (
    <div
      ref={row}
      onScroll={follow}
      className="flex min-h-0 flex-1 snap-x snap-mandatory overflow-x-auto overscroll-x-contain [scrollbar-width:none] empty:hidden"
    >
      {screens.map((screen, index) => {
        const page = pages[screen.pageIndex]
        const isCurrent = index === current
        if (!page || Math.abs(index - current) > 1) {
          return <div key={screen.key} className="w-full shrink-0 snap-center" />
        }
        const box = boxOfScreen(screen, page)
        const isBoard = !!page.isEndless && !screen.frame
        return (
          <section
            key={screen.key}
            aria-label={t('shareLinks.screenN', 'Screen {{n}}', { n: index + 1 })}
            inert={!isCurrent}
            className={classes(
              'w-full shrink-0 snap-center snap-always py-3 md:px-16 md:[@media(height>=40rem)]:pt-8 md:[@media(height>=40rem)]:pb-6',
              !isBoard && 'px-3',
            )}
          >
            <div
              ref={isBoard ? showMiddle : undefined}
              className={classes(
                'flex size-full [container-type:size]',
                isBoard ? 'overflow-auto [scrollbar-width:none]' : 'items-center justify-center',
              )}
            >
              <div
                onPointerMove={isCurrent ? (event) => onPoint(pointIn(box, event)) : undefined}
                onPointerLeave={isCurrent ? () => onPoint(null) : undefined}
                className="relative m-auto shrink-0 shadow-md"
                style={{
                  width: `max(${narrowest(page, box, isBoard)}px, min(100cqw, calc(100cqh * ${box.width / box.height})))`,
                }}
              >
                <div data-screen={isCurrent ? 'current' : undefined}>
                  <ScreenView screen={screen} page={page} pageCount={pages.length} urls={urls} isCurrent={isCurrent} />
                </div>
                {isCurrent && children}
              </div>
            </div>
          </section>
        )
      })}
    </div>
  )
}
