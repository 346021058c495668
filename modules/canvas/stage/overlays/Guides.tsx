import { useLayoutEffect, useRef } from 'react'
import type { Guide } from '~/shared/drawing/page/designPage'
import { useObservable, usePart } from '~/shared/editor/observable'
import { guidePreferences } from '~/modules/canvas/editor/guidePreferences'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { classes } from '~/shared/ui/classes'

const none: Guide[] = []

/** The guides of the page, over the whole stage. Each is moved by hand, unless they are locked. */
export function Guides({ view }: { view: StageView }) {
  const { store, state, camera, isReadOnly } = view.design
  const { showGuides, lockGuides } = useObservable(guidePreferences)
  const pageId = usePart(state, (now) => now.pageId)
  const guides = usePart(store.pages, (pages) => pages.find(({ id }) => id === pageId)?.guides) ?? none
  const root = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const place = () => {
      for (const [index, { id, orientation, position }] of guides.entries()) {
        const line = root.current?.children[index]
        const at = view.marks.movedGuide?.id === id ? view.marks.movedGuide.position : position
        const { x, y } = camera.worldToScreen(at, at)
        if (!(line instanceof HTMLElement)) continue
        line.style.transform = orientation === 'vertical' ? `translateX(${x}px)` : `translateY(${y}px)`
      }
    }
    place()
    return view.onFrame(place)
  }, [view, camera, guides, showGuides])
  if (!showGuides || !guides.length) return null
  const canMove = !isReadOnly && !lockGuides
  return (
    <div ref={root}>
      {guides.map(({ id, orientation }) => (
        <div
          key={id}
          data-handle="guide"
          data-guide={id}
          className={classes(
            'absolute flex justify-center',
            orientation === 'vertical' ? 'inset-y-0 -left-1 w-2' : 'inset-x-0 -top-1 h-2 flex-col',
            canMove && 'pointer-events-auto',
            canMove && (orientation === 'vertical' ? 'cursor-ew-resize' : 'cursor-ns-resize'),
          )}
        >
          <div className={classes('bg-teal', orientation === 'vertical' ? 'h-full w-px' : 'h-px w-full')} />
        </div>
      ))}
    </div>
  )
}
