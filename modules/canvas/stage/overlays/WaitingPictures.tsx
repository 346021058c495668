/*
 * Labels the elements on the open page whose stored image or video is still among the waiting
 * files. The ids to label are worked out while rendering, and a layout effect moves the labels to
 * their elements, finding each one by `data-waiting`.
 */
import { Clock } from 'lucide-react'
import { useLayoutEffect, useRef } from 'react'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWaitingFiles } from '~/packages/core/offline/useWaitingFiles'
import { useObservable, usePart } from '~/shared/editor/observable'
import { frameOf, pointOf } from './selectionShape'

/** At the corner of each picture that is only in this browser yet: that it waits for a connection. */
export function WaitingPictures({ view }: { view: StageView }) {
  const { t } = useTranslation('editor')
  const { design } = view
  const waiting = useWaitingFiles()
  // Only the subscription matters here: it makes the lookup of the page below run again after a
  // change.
  useObservable(design.store.pages)
  const pageId = usePart(design.state, (now) => now.pageId)
  const elements = waiting.size > 0 ? (design.store.page(pageId)?.elements ?? []) : []
  // The image key is preferred; the video key counts only for an element without one.
  const ids = elements.flatMap(({ id, imageStorageKey, videoStorageKey }) =>
    waiting.has(imageStorageKey ?? videoStorageKey ?? '') ? id : [],
  )
  const root = useRef<HTMLDivElement>(null)
  // As a string, equal ids compare equal between renders, so the effect starts again only when the
  // labelled elements or their order change.
  const shown = ids.join()
  useLayoutEffect(() => {
    if (!shown) return undefined
    const place = () => {
      for (const node of root.current?.querySelectorAll<HTMLElement>('[data-waiting]') ?? []) {
        const frame = frameOf(view, node.dataset.waiting ?? '')
        if (!frame) continue
        const { x, y } = pointOf(frame, { x: 0, y: 0 })
        node.style.transform = `translate(${Math.round(x) + 6}px, ${Math.round(y) + 6}px)`
      }
    }
    place()
    return view.onFrame(place)
  }, [shown, view])
  return (
    <div ref={root}>
      {ids.map((id) => (
        <span
          key={id}
          data-waiting={id}
          className="pointer-events-none absolute top-0 left-0 flex items-center gap-1 rounded-xs bg-amber-soft px-1.5 py-0.5 text-2xs font-medium text-amber-text shadow-sm"
        >
          <Clock size={10} aria-hidden />
          {t('media.waiting', 'Waiting')}
        </span>
      ))}
    </div>
  )
}
