import { useLayoutEffect, useRef } from 'react'
import { useObservable, usePart } from '~/shared/editor/observable'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { classes } from '~/shared/ui/classes'

/** The names of the pages of a board, by which each of them is moved. */
export function PageNames({ view }: { view: StageView }) {
  const { store, state, camera } = view.design
  const neighbours = useObservable(view.neighbours)
  const pageId = usePart(state, (now) => now.pageId)
  const isBoard = usePart(state, (now) => now.isBoard)
  const names = usePart(store.pages, (pages) => pages.map(({ name }, index) => `${index + 1}  ${name}`).join('\n'))
  const root = useRef<HTMLDivElement>(null)
  const shown = isBoard ? [{ pageId, x: 0, y: 0 }, ...neighbours] : []
  useLayoutEffect(() => {
    const places = new Map([{ pageId, x: 0, y: 0 }, ...neighbours].map((each) => [each.pageId, each]))
    const place = () => {
      for (const node of root.current?.children ?? []) {
        const id = node.getAttribute('data-page') ?? ''
        const { x = 0, y = 0 } = places.get(id) ?? {}
        const corner = camera.worldToScreen(x, y)
        if (!(node instanceof HTMLElement)) continue
        node.style.transform = `translate(${corner.x}px, ${corner.y - 24}px)`
        node.style.maxWidth = `${(store.page(id)?.width ?? 0) * camera.zoom}px`
      }
    }
    place()
    return view.onFrame(place)
  }, [view, store, camera, pageId, neighbours, isBoard])
  const lines = names.split('\n')
  const numbers = new Map(store.pages.get().map(({ id }, index) => [id, index]))
  return (
    <div ref={root}>
      {shown.map(({ pageId: id }) => (
        <span
          key={id}
          data-handle="page"
          data-page={id}
          className={classes(
            'pointer-events-auto absolute top-0 left-0 cursor-grab truncate py-0.5 text-xs whitespace-pre',
            id === pageId ? 'font-semibold text-primary' : 'text-muted-foreground hover:text-foreground',
          )}
        >
          {lines[numbers.get(id) ?? 0]}
        </span>
      ))}
    </div>
  )
}
