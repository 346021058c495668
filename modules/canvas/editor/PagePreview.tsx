/*
 * Shows the pages in a modal dialog, one at a time, turned by keys, by buttons or by a timer. The
 * pages become a list of screens, and `index` into that list is the state everything else follows:
 * the drawn page, its times, the counter and the disabled buttons. Closing runs through the
 * dialog's own close event, so Escape and the close button both end in `leave`, which takes the
 * editor to the page last seen.
 */
import { ChevronLeft, ChevronRight, Pause, Play, Printer, X } from 'lucide-react'
import { type KeyboardEvent, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { frameAsPage, framesOn } from '~/shared/drawing/page/framesOn'
import { withoutEmptyPlaces } from '~/shared/drawing/page/emptyPlaces'
import { LivePage } from '~/shared/drawing/page/LivePage'
import { pageTimes } from '~/shared/drawing/motion/pageMotion'
import { IconButton } from '~/shared/ui/IconButton'
import { clampSubtreeColors } from '~/modules/canvas/page/printColors'
import { useCanvasEditor, useEditorState } from './CanvasEditorContext'

/**
 * Keys that are not listed give undefined, and `press` then leaves them to the browser.
 */
const steps: Record<string, number> = {
  ArrowRight: 1,
  ArrowDown: 1,
  PageDown: 1,
  ' ': 1,
  ArrowLeft: -1,
  ArrowUp: -1,
  PageUp: -1,
}

/** On a page without an edge others see one frame after the other. */
const screensOf = (pages: DesignPage[]): DesignPage[] =>
  pages.flatMap((page) => {
    // A page with an edge is never split. An endless page with one frame or none is also shown
    // whole, as only two or more frames make a sequence.
    const frames = page.isEndless ? framesOn(page) : []
    return frames.length > 1 ? frames.map((frame) => frameAsPage(page, frame)) : page
  })

/** One page after the other over the whole window, as others will see them. A page is never enlarged. */
export function PagePreview({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const { design, handleSelectPage } = useCanvasEditor()
  const { pageId } = useEditorState()
  const dialog = useRef<HTMLDialogElement>(null)
  const pages = screensOf(design.store.pages.get())
  // `findIndex` gives -1 when the editor's page is not among the screens, and the preview then
  // begins with the first one.
  const [index, setIndex] = useState(() =>
    Math.max(
      0,
      pages.findIndex(({ id }) => id === pageId),
    ),
  )
  // Undefined when there is no screen at this index, for instance with no pages at all. The hooks
  // below have to cope with that, since the early return comes after them.
  const page = pages[index] && framedPage(pages[index])
  const [isPrint, setPrint] = useState(false)
  const sheet = useRef<HTMLDivElement>(null)
  // This is about turning pages by itself. The animation within a page runs either way, as
  // `LivePage` is always told to play.
  const [isPlaying, setPlaying] = useState(false)
  const times = page && pageTimes(page)
  // `showModal` puts the dialog above the page and makes the rest inert. The focus then goes to
  // the dialog itself, so that the space key turns pages at once instead of pressing the first
  // button.
  useEffect(() => {
    dialog.current?.showModal()
    dialog.current?.focus()
  }, [])
  // The keys go on turning pages when what had the focus went with its page, or has nowhere to lead any more.
  useEffect(() => {
    // On reaching the last page, for example, the button for the next page is disabled while it
    // still has the focus, and the arrow keys would no longer arrive.
    const focused = document.activeElement
    if (!dialog.current?.contains(focused) || focused?.matches(':disabled')) dialog.current?.focus()
  }, [index, isPrint])
  // A layout effect runs before the browser paints, so switching print colors on does not flash
  // the usual ones first.
  useLayoutEffect(() => {
    if (isPrint && sheet.current) clampSubtreeColors(sheet.current)
  }, [isPrint, index])
  /** The last page stays. */
  const turn = useEffectEvent(() => (index < pages.length - 1 ? setIndex(index + 1) : setPlaying(false)))
  const total = times?.total
  // Turning a page by hand also restarts the timer, so the new page gets its full time. With three
  // pages, the timer moves `index` from 0 to 1 to 2, and the next run finds nothing further and
  // stops the playing.
  useEffect(() => {
    if (!isPlaying) return undefined
    const timer = setTimeout(() => turn(), total)
    return () => clearTimeout(timer)
  }, [isPlaying, index, total])
  // It has to stay below the last hook, because React needs the same hooks in each drawing.
  if (!page || !times) return null

  /** The editor goes on where the person has looked last. */
  const leave = () => {
    // A screen made from a frame may have an id the store does not know as a page; the editor then
    // stays where it is.
    if (page.id !== pageId && design.store.page(page.id)) handleSelectPage(page.id)
    onClose()
  }
  // Steps beyond either end have no effect: with four pages and `index` 3, a step of 1 gives
  // min(3, 4), which is 3.
  const go = (step: number) => setIndex(Math.min(pages.length - 1, Math.max(0, index + step)))
  const press = (event: KeyboardEvent) => {
    const step = steps[event.key]
    // The space key on a focused button has to press that button, so it does not turn the page
    // there.
    if (!step || (event.key === ' ' && event.target instanceof HTMLButtonElement)) return
    event.preventDefault()
    go(step)
  }
  // The sheet takes the smallest of three widths. A page of 1600 by 900 in a window of 1000 by 800
  // has 900px from the window's width, 1280px from its height (160vh) and 1600px of its own, and
  // is drawn 900px wide.
  const { width, height } = page
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- keys turn the pages
    <dialog
      ref={dialog}
      aria-modal
      tabIndex={-1}
      aria-label={t('preview.title', 'Preview')}
      onClose={leave}
      onKeyDown={press}
      className="on-ink m-0 size-full max-h-none max-w-none items-center justify-center outline-none open:flex"
    >
      {/* Drawn anew for each kind of colours: the design itself keeps its own. */}
      <div
        key={`${index} ${isPrint} ${isPlaying}`}
        ref={sheet}
        style={{ width: `min(90vw, ${(90 * width) / height}vh, ${width}px)` }}
        className="shadow-lg"
      >
        <LivePage
          isPlaying
          leavesAfter={isPlaying && index < pages.length - 1 ? times.entrance + times.stand : undefined}
          page={withoutEmptyPlaces(page)}
          number={{ slideIndex: index, slideCount: pages.length }}
        />
      </div>
      <div className="on-ink absolute bottom-3 left-1/2 flex -translate-x-1/2 items-center gap-1 rounded-lg px-1 py-0.5 text-sm shadow-md">
        <IconButton
          icon={ChevronLeft}
          label={t('preview.back', 'Previous page')}
          disabled={index === 0}
          onClick={() => go(-1)}
        />
        <output className="tnum px-1">{`${index + 1} / ${pages.length}`}</output>
        <IconButton
          icon={ChevronRight}
          label={t('preview.next', 'Next page')}
          disabled={index === pages.length - 1}
          onClick={() => go(1)}
        />
        <IconButton
          icon={isPlaying ? Pause : Play}
          label={isPlaying ? t('preview.pause', 'Stop') : t('preview.play', 'Play all pages')}
          onClick={() => {
            // Playing from the last page begins again at the first, since the timer would
            // otherwise stop right there.
            if (!isPlaying && index === pages.length - 1) setIndex(0)
            setPlaying(!isPlaying)
          }}
        />
        <IconButton
          icon={Printer}
          label={t('preview.print', 'Show print colors')}
          aria-pressed={isPrint}
          onClick={() => setPrint(!isPrint)}
        />
        <IconButton icon={X} label={t('preview.close', 'Close preview')} onClick={() => dialog.current?.close()} />
      </div>
    </dialog>
  )
}
