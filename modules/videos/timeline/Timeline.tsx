import type { PointerEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { TimelineBody } from './TimelineBody'
import { TimelineHead } from './TimelineHead'

const usual = 260
const least = 180
const most = () => Math.round(window.innerHeight * 0.7)
const within = (height: number) => Math.min(most(), Math.max(least, Math.round(height)))

/** Along the lower edge of the editor, as high as the person wants it. */
export function Timeline() {
  const { t } = useTranslation('videos')
  const [height, setHeight] = usePersistedState('zorvex-film-timeline', usual)

  const drag = (event: PointerEvent<HTMLElement>) => {
    event.preventDefault()
    const grip = event.currentTarget
    const section = grip.parentElement
    const from = { y: event.clientY, height: section?.offsetHeight ?? height }
    let next = from.height
    const dragging = new AbortController()
    const { signal } = dragging
    const follow = ({ clientY }: globalThis.PointerEvent) => {
      next = within(from.height + from.y - clientY)
      if (section) section.style.height = `${next}px`
    }
    const letGo = () => {
      dragging.abort()
      setHeight(next)
    }
    grip.setPointerCapture(event.pointerId)
    grip.addEventListener('pointermove', follow, { signal })
    grip.addEventListener('lostpointercapture', letGo, { signal })
  }
  return (
    <section
      aria-label={t('timeline.label', 'Timeline')}
      // On phones a sheet lies over it: the film has the room above that.
      className="relative flex shrink-0 flex-col border-t bg-background max-md:in-[body:has([data-sheet=bottom])]:min-h-[calc(50dvh-var(--spacing-tabbar))]"
      style={{ height: within(height) }}
    >
      <div
        // A line of its own kind can't hold the grip.
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role
        role="separator"
        aria-orientation="horizontal"
        aria-label={t('timeline.height', 'Height of the timeline')}
        aria-valuenow={height}
        aria-valuemin={least}
        // A separator that can be moved is a control.
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
        tabIndex={0}
        onPointerDown={drag}
        onKeyDown={(event) => {
          const step = { ArrowUp: 24, ArrowDown: -24 }[event.key]
          if (!step) return
          event.preventDefault()
          event.stopPropagation()
          setHeight(within(height + step))
        }}
        className="absolute inset-x-0 -top-1.5 z-shell flex h-3 cursor-row-resize touch-none items-center justify-center"
      >
        <span className="h-1.5 w-9 rounded-full border bg-input" />
      </div>
      <TimelineHead />
      <TimelineBody />
    </section>
  )
}
