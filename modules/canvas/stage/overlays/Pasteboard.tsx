import { useLayoutEffect, useRef } from 'react'
import type { StageView } from '~/modules/canvas/stage/stageView'

/** Dims what reaches over the edges of the page: it is kept, but shows on no screen and no paper. */
export function Pasteboard({ view }: { view: StageView }) {
  const root = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const { store, state, camera } = view.design
    return view.onFrame(() => {
      const { width = 0, height = 0 } = store.page(state.get().pageId) ?? {}
      const [start, end] = [camera.worldToScreen(0, 0), camera.worldToScreen(width, height)]
      const within = (value: number) => Math.max(0, value)
      const [left, top, right, bottom] = [start.x, start.y, end.x, end.y].map(within)
      const places = [
        { inset: '0 0 auto 0', height: top },
        { inset: `${bottom}px 0 0 0` },
        { inset: `${top}px auto auto 0`, width: left, height: within((bottom ?? 0) - (top ?? 0)) },
        { inset: `${top}px 0 auto ${right}px`, height: within((bottom ?? 0) - (top ?? 0)) },
      ]
      for (const [index, { inset, ...size }] of places.entries()) {
        const side = root.current?.children[index]
        if (!(side instanceof HTMLElement)) continue
        Object.assign(side.style, { inset, width: '', height: '' })
        for (const [name, length] of Object.entries(size)) side.style.setProperty(name, `${length}px`)
      }
    })
  }, [view])
  return (
    <div ref={root} className="*:absolute *:bg-stage/75">
      <div />
      <div />
      <div />
      <div />
    </div>
  )
}
