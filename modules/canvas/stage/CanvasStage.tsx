/*
 * Renders the open page between its neighbours and the overlay, and connects the DOM to the
 * `StageView` that does the moving. The component subscribes to single values of the page, so
 * edits that leave them alone need not render it again. Its layout effects run in the order
 * written: the view gets its two elements, then opens the page, then pointers are listened to.
 */
import { useLayoutEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable, usePart } from '~/shared/editor/observable'
import { stageMark } from '~/shared/editor/frame/goOnAtStage'
import { useStillStage } from '~/shared/editor/frame/useStillStage'
import { PageBackgroundView } from '~/shared/drawing/page/PageBackgroundView'
import { BoardGround } from '~/modules/canvas/whiteboard/BoardGround'
import { classes } from '~/shared/ui/classes'
import { ElementViews } from './ElementView'
import { listenToPointers } from './gestures/pointerInput'
import type { MakeElement } from './gestures/drawGesture'
import { NeighbourPages } from './NeighbourPages'
import { StageOverlay } from './overlays/StageOverlay'
import './stage.css'
import { useStageCursor } from './useToolCursor'
import type { StageView } from './stageView'

type Props = { view: StageView; onMake: MakeElement }

/** The surface on which one page is arranged. */
export function CanvasStage({ view, onMake }: Props) {
  const { t } = useTranslation('editor')
  const { store, state } = view.design
  const pageId = usePart(state, (now) => now.pageId)
  // Not the page as a whole, which is another one after each letter.
  const width = usePart(store.pages, () => store.page(pageId)?.width ?? 0)
  // A page that the store does not find measures 0 by 0 instead of failing.
  const height = usePart(store.pages, () => store.page(pageId)?.height ?? 0)
  const isEndless = usePart(store.pages, () => !!store.page(pageId)?.isEndless)
  const cursor = useStageCursor(view.design)
  const own = usePart(store.pages, () => store.page(pageId)?.background)
  const look = useObservable(view.design.pageLook)
  // Only a look laid over the page needs the page itself; without one, the subscribed background
  // `own` is used.
  const page = look && store.page(pageId)
  const background = page ? look(page).background : own
  const viewport = useRef<HTMLDivElement>(null)
  const surface = useRef<HTMLDivElement>(null)

  // What `attach` returns goes to React as the cleanup, which runs when the view changes or the
  // stage goes away.
  useLayoutEffect(() => {
    const [outer, inner] = [viewport.current, surface.current]
    return outer && inner ? view.attach(outer, inner) : undefined
  }, [view])
  // Width and height are not read inside; as dependencies they make the view open again when the
  // size changes.
  useLayoutEffect(() => {
    // On a board the view stays where it is when another page is opened.
    if (!state.get().isBoard) view.open()
  }, [view, state, width, height])
  // A new `onMake` runs this effect again, so a caller that creates the function for each render
  // has the listening set up anew each time.
  useLayoutEffect(() => {
    return viewport.current ? listenToPointers(view, viewport.current, onMake) : undefined
  }, [view, onMake])
  // `moveBy` takes pixels of the screen and divides by the zoom itself, so the offsets are passed
  // on unscaled.
  useStillStage(viewport, (x, y) => view.design.camera.moveBy(x, y))

  return (
    <div
      ref={viewport}
      {...stageMark}
      role="application"
      aria-label={t('stage.label', 'Page')}
      style={{ cursor }}
      className="absolute inset-0 touch-none overflow-hidden outline-none select-none"
    >
      {isEndless && <BoardGround view={view} />}
      <div
        ref={surface}
        dir="ltr"
        className={classes(
          'canvas-page absolute top-0 left-0 origin-top-left text-left',
          isEndless ? 'whiteboard text-foreground' : 'shadow-md',
        )}
        style={{ width, height }}
      >
        <NeighbourPages view={view} />
        {!isEndless && <PageBackgroundView background={background} />}
        <ElementViews key={pageId} view={view} pageId={pageId} />
      </div>
      <StageOverlay view={view} />
    </div>
  )
}
