import { useLayoutEffect, useRef } from 'react'
import { SlideFooter, SlideHeader } from '~/modules/create/services/page/SlideStrips'
import { usePart } from '~/shared/editor/observable'
import type { StageView } from '~/modules/canvas/stage/stageView'

const narrowest = 480

/** Header and footer of the open page, readable however far away it is seen. */
export function StripsOnStage({ view }: { view: StageView }) {
  const { store, state, camera } = view.design
  const pageId = usePart(state, (now) => now.pageId)
  const slideIndex = usePart(store.pages, (pages) => pages.findIndex(({ id }) => id === pageId))
  const slideCount = usePart(store.pages, ({ length }) => length)
  // Not the page itself, which is another one after each letter.
  const look = usePart(store.pages, () => {
    const { elements: _, ...page } = store.page(pageId) ?? { id: '', name: '', width: 0, height: 0 }
    return JSON.stringify(page)
  })
  const box = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const place = () => {
      const { width = 0, height = 0 } = store.page(pageId) ?? {}
      const { x, y } = camera.worldToScreen(0, 0)
      if (!box.current) return
      // On a page that is tiny itself they would cover all of it.
      const scale = Math.min(1, (width * camera.zoom) / narrowest)
      box.current.style.transform = `translate(${x}px, ${y}px) scale(${scale})`
      box.current.style.width = `${(width * camera.zoom) / scale}px`
      box.current.style.height = `${(height * camera.zoom) / scale}px`
    }
    place()
    return view.onFrame(place)
  }, [view, store, camera, pageId])
  const page = { ...JSON.parse(look), elements: [] }
  return (
    <div ref={box} className="absolute top-0 left-0 origin-top-left overflow-hidden text-left">
      <SlideHeader page={page} />
      <SlideFooter page={page} slideIndex={slideIndex} slideCount={slideCount} />
    </div>
  )
}
