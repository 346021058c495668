import { useLayoutEffect, useMemo, useRef, useState } from 'react'
import { ElementView } from '~/modules/canvas/stage/ElementView'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { containerMatrix } from '~/shared/drawing/page/elementGeometry'
import { usePart } from '~/shared/editor/observable'
import type { VectorRenderer } from './VectorRenderer'

/** With more chosen than this they are changed without being measured first. */
const most = 24

/** The place of a container on the page, as a style. */
function placeAround({ design: { store } }: StageView, id: string): string {
  const element = store.find(id)
  const { a, b, c, d, e, f } = containerMatrix(element ?? { id, type: 'group' }, store.find)
  return `matrix(${[a, b, c, d, e, f].join()})`
}

function LiveElement({ view, id }: { view: StageView; id: string }) {
  const { state, store } = view.design
  const pageId = usePart(state, (now) => now.pageId)
  const transform = usePart(store.pages, () => placeAround(view, id))
  return (
    <div data-live={id} className="pointer-events-none absolute top-0 left-0 origin-top-left" style={{ transform }}>
      <ElementView view={view} pageId={pageId} id={id} />
    </div>
  )
}

/**
 * What is chosen also lies over the canvas as the page has it elsewhere: unseen, so that it can be measured, until somebody
 * writes in it or changes its size.
 */
export function LiveElements({ view, renderer }: { view: StageView; renderer: VectorRenderer }) {
  const [kept, setKept] = useState<string[]>([])
  // A new text takes the first letters, however long the canvas needs to draw it.
  const writtenId = usePart(view.design.state, ({ editingId: id }) => id && (renderer.pictureWith(id) ?? id))
  const ids = useMemo(() => (writtenId && !kept.includes(writtenId) ? [...kept, writtenId] : kept), [kept, writtenId])
  const root = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const { state, store } = view.design

    /** The pictures in which something happens. As a whole they are moved by the canvas itself. */
    function changing(): Set<string> {
      const { editingId, cell, croppingId } = state.get()
      const isInside = (id: string) => renderer.pictureWith(id) !== id
      const sized = view.preview
        .shown()
        .flatMap(([id, patch]) => ('width' in patch || 'height' in patch || isInside(id) ? id : []))
      const theirs = view.theirPreview.shown().flatMap(([id]) => (isInside(id) ? id : []))
      return new Set(
        // The name of a section is written, too, which is a part of no picture.
        [editingId, cell?.elementId, croppingId, ...sized, ...theirs].flatMap((id) =>
          id ? (renderer.pictureWith(id) ?? (id === editingId ? id : [])) : [],
        ),
      )
    }

    function follow(): void {
      const changed = changing()
      const { selectedIds } = state.get()
      const chosen = selectedIds.length > most ? [] : selectedIds.flatMap((id) => renderer.pictureWith(id) ?? [])
      const before = ids
      // What was changed is seen here until the canvas shows it so, too.
      const left = before.filter((id) => store.find(id) && !renderer.isReady(id))
      const next = [...new Set([...chosen, ...changed, ...left])]
      if (next.join() !== before.join()) queueMicrotask(() => setKept(next))
      const shown = new Set(before.filter((id) => changed.has(id) || !renderer.isReady(id)))
      for (const node of root.current?.children ?? []) {
        if (!(node instanceof HTMLElement)) continue
        const opacity = shown.has(node.dataset.live ?? '') ? '' : '0'
        if (node.style.opacity !== opacity) node.style.opacity = opacity
      }
      renderer.hide(shown)
    }
    return view.onFrame(follow)
  }, [view, renderer, ids])
  return (
    <div ref={root}>
      {ids.map((id) => (
        <LiveElement key={id} view={view} id={id} />
      ))}
    </div>
  )
}
