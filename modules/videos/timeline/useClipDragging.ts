/*
 * Returns the handler that a clip's element calls when it is pressed, which then follows the
 * pointer until release, cancel or Escape. While the pointer moves, only the styles of the element
 * change; `follow` keeps the shift in `by`, in milliseconds. `drop` first lets `end` undo those
 * styles and then runs a single move or trim command with that shift. The other ways out call
 * `end` alone, so the film stays as it was.
 */
import type { PointerEvent } from 'react'
import { moveClip, trimClip, trimLimits } from '~/modules/videos/model/clipCommands'
import { endOf, hasSound, type VideoClip } from '~/modules/videos/model/film'
import { effectivePermission } from '~/packages/core/templates/rules/filmRules'
import { catchEdges, catchPoints } from '~/modules/videos/model/snapping'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/**
 * These three are pixels on the screen, so catching and the start of a drag feel the same at any
 * zoom.
 */
const reach = 8
const beginsAfter = 3
const edgeOfView = 48

type Grip = 'middle' | 'start' | 'end'

/** Moves and trims clips by their elements. The film itself changes once, when the pointer lets go. */
export function useClipDragging() {
  const { t } = useTranslation('videos')
  const { content, player, scale, isCatching, chosen, isReadOnly, held, run } = useFilmEditor()

  return (event: PointerEvent<HTMLElement>, clip: VideoClip, grip: Grip) => {
    event.stopPropagation()
    // This comes before the checks, so a clip can be chosen even when it is locked or the film is
    // read-only.
    chosen.set(clip.id)
    if (event.button !== 0 || !event.isPrimary || isReadOnly || clip.locked) return
    const rules = held.get()
    // Trimming a clip with sound asks for the permission `trim`; moving, and trimming one without
    // sound, ask for `timing`.
    if (rules && !effectivePermission(rules, clip, grip !== 'middle' && hasSound(clip) ? 'trim' : 'timing')) return
    const block = event.currentTarget.closest<HTMLElement>('[data-clip]')
    const scroller = block?.closest<HTMLElement>('[data-timeline]')
    const line = scroller?.querySelector<HTMLElement>('[data-catch-line]')
    if (!block || !scroller) return
    // One signal removes all the window listeners below at once, however the gesture ends.
    const dragging = new AbortController()
    const { signal } = dragging
    // The scale is read once, so the whole gesture is measured by the same one.
    const perMs = scale.get() / 1000
    const points = isCatching.get() ? catchPoints(content.get(), player.time.get(), clip.id) : []
    const from = { x: event.clientX, y: event.clientY, scroll: scroller.scrollLeft }
    const limits = grip === 'middle' ? undefined : trimLimits(clip, grip)
    let isMoving = false
    let by = 0
    let latest: globalThis.PointerEvent | undefined

    const showCatch = (at: number | undefined) => {
      if (!line) return
      line.hidden = at === undefined
      line.style.transform = `translateX(${(at ?? 0) * perMs}px)`
    }
    const follow = (move: globalThis.PointerEvent) => {
      // What was scrolled meanwhile counts as movement. A pointer that went from 100 to 140 while
      // the timeline scrolled by 16 has moved the clip by 56 pixels.
      const moved = move.clientX - from.x + scroller.scrollLeft - from.scroll
      // Once moving, the gesture stays a drag, even if the pointer comes back to where it began.
      if (!isMoving && Math.hypot(moved, move.clientY - from.y) < beginsAfter) return
      isMoving = true
      latest = move
      by = moved / perMs
      // A moved clip can catch with either edge, a trimmed one only with the edge that is held.
      const edges =
        grip === 'middle' ? [clip.startTime, endOf(clip)] : [grip === 'start' ? clip.startTime : endOf(clip)]
      const caught = catchEdges(
        edges.map((edge) => edge + by),
        points,
        reach / perMs,
      )
      by += caught.by
      showCatch(caught.at)
      if (limits) {
        const edge = grip === 'start' ? clip.startTime : endOf(clip)
        // The limits are times of the edge and are applied after catching, so they win over a
        // catch. With an edge at 4000, a shift of 1500 and limits of 1000 and 5000, `by` becomes
        // 1000.
        by = Math.min(limits[1], Math.max(limits[0], edge + by)) - edge
        // Moving the start later makes the clip shorter, hence the minus. The element is then
        // shifted as well, so that its end stays in place.
        const length = clip.duration + (grip === 'start' ? -by : by)
        block.style.width = `${length * perMs}px`
        if (grip === 'start') block.style.translate = `${by * perMs}px`
      } else block.style.translate = `${Math.max(-clip.startTime, by) * perMs}px ${move.clientY - from.y}px`
      block.dataset.moving = 'yes'
      const { left, right } = scroller.getBoundingClientRect()
      if (move.clientX > right - edgeOfView) scroller.scrollLeft += 16
      if (move.clientX < left + edgeOfView) scroller.scrollLeft -= 16
    }
    const end = () => {
      dragging.abort()
      showCatch(undefined)
      delete block.dataset.moving
      block.style.translate = ''
      // It may have been zoomed meanwhile.
      block.style.width = `${(clip.duration * scale.get()) / 1000}px`
    }
    const drop = () => {
      end()
      // A press without enough movement has only chosen the clip.
      if (!isMoving) return
      if (grip !== 'middle')
        return run(trimClip(content.get(), clip.id, grip, (grip === 'start' ? clip.startTime : endOf(clip)) + by))
      block.style.pointerEvents = 'none'
      // The row is found by the latest height of the pointer, at the x where the press began.
      // Outside of any row `trackId` is undefined.
      const under = document.elementFromPoint(from.x, latest?.clientY ?? from.y)
      block.style.pointerEvents = ''
      run(
        moveClip(content.get(), clip.id, {
          trackId: under?.closest<HTMLElement>('[data-track]')?.dataset.track,
          at: Math.max(0, clip.startTime + by),
          isOver: latest?.altKey,
          trackName: t('track.over', 'Overlay'),
        }),
      )
    }
    // Listening on the window keeps the gesture alive when the pointer leaves the clip.
    window.addEventListener('pointermove', follow, { signal })
    window.addEventListener('pointerup', drop, { signal })
    window.addEventListener('pointercancel', end, { signal })
    // A second finger zooms.
    window.addEventListener('pointerdown', end, { signal, capture: true })
    window.addEventListener(
      'keydown',
      (press) => {
        if (press.key !== 'Escape') return
        // Caught on the way down, so this Escape ends the drag without reaching handlers further
        // in.
        press.stopPropagation()
        end()
      },
      { signal, capture: true },
    )
  }
}
