import { useLayoutEffect, useRef } from 'react'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { SlideFooter, SlideHeader } from '~/shared/drawing/page/SlideStrips'
import { usePart } from '~/shared/editor/observable'
import type { StageView } from '~/modules/canvas/stage/stageView'

const narrowest = 480

/** All that the strips show, and the colour on which they lie. */
function lookOf(page: DesignPage | undefined): string {
  const { headerText, headerColor, headerFontFamily, headerFontWeight, headerFontSize } = page ?? {}
  const { footerText, showDate, showSlideNumber, background: { color } = {} } = page ?? {}
  const header = { headerText, headerColor, headerFontFamily, headerFontWeight, headerFontSize }
  return JSON.stringify({ ...header, footerText, showDate, showSlideNumber, background: { color } })
}

/** Header and footer of the open page, readable however far away it is seen. */
export function StripsOnStage({ view }: { view: StageView }) {
  const { store, state, camera } = view.design
  const pageId = usePart(state, (now) => now.pageId)
  const slideIndex = usePart(store.pages, (pages) => pages.findIndex(({ id }) => id === pageId))
  const slideCount = usePart(store.pages, ({ length }) => length)
  // Not the page itself, which is another one after each letter.
  const look = usePart(store.pages, () => lookOf(store.page(pageId)))
  const box = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const place = () => {
      const { width = 0, height = 0 } = store.page(pageId) ?? {}
      const { x, y } = camera.worldToScreen(0, 0)
      // Most pages have none.
      if (!box.current?.firstChild) return
      // On a page that is tiny itself they would cover all of it.
      const scale = Math.min(1, (width * camera.zoom) / narrowest)
      box.current.style.transform = `translate(${x}px, ${y}px) scale(${scale})`
      box.current.style.width = `${(width * camera.zoom) / scale}px`
      box.current.style.height = `${(height * camera.zoom) / scale}px`
    }
    place()
    return view.onFrame(place)
  }, [view, store, camera, pageId])
  const page: DesignPage = { id: pageId, name: '', width: 0, height: 0, elements: [], ...JSON.parse(look) }
  return (
    <div ref={box} className="absolute top-0 left-0 origin-top-left overflow-hidden text-left">
      <SlideHeader page={page} />
      <SlideFooter page={page} slideIndex={slideIndex} slideCount={slideCount} />
    </div>
  )
}
