import { useEffect, useRef, type KeyboardEvent, type PointerEvent as ReactPointerEvent, type RefObject } from 'react'
import { canMove, type CalendarItem, type GridActions } from '~/modules/calendar/services/grid/calendarItems'
import type { DragBoxHandle, Dragged } from './DragBox'
import { minutesFrom, minutesOfDay, snap, step, timeAt } from '~/modules/calendar/services/grid/gridTimes'

type Options = GridActions & {
  days: string[]
  items: CalendarItem[]
  scroller: RefObject<HTMLElement | null>
  body: RefObject<HTMLElement | null>
  box: RefObject<DragBoxHandle | null>
}

/** A finger that rests so long takes hold of what lies under it; before that it scrolls. */
const holdTime = 350
const edge = 36

/** Moving, pulling and making events with the pointer or the arrows. Everything else stands still until it ends. */
export function useGridDrag({ days, items, scroller, body, box, onCreate, onMove }: Options) {
  const [firstDay = ''] = days
  const stop = useRef<() => void>(undefined)
  const moved = useRef<{ item: CalendarItem; start: number; end: number; timer?: ReturnType<typeof setTimeout> }>(
    undefined,
  )
  /** The event that the arrows have moved. On another day it is drawn anew, and would lose the focus. */
  const keepsFocus = useRef<string>(undefined)
  useEffect(() => {
    if (keepsFocus.current === undefined || document.activeElement !== document.body) return
    body.current?.querySelector<HTMLElement>(`[data-event="${keepsFocus.current}"]`)?.focus()
    keepsFocus.current = undefined
  }, [items, body])
  useEffect(
    () => () => {
      stop.current?.()
      clearTimeout(moved.current?.timer)
    },
    [],
  )

  /** Where the pointer is in time. */
  const minutesAt = (x: number, y: number): number => {
    const columns = [...(body.current?.querySelectorAll<HTMLElement>('[data-column]') ?? [])]
    const boxes = columns.map((column) => column.getBoundingClientRect())
    const distance = (rect: DOMRect) => Math.max(rect.left - x, x - rect.right, 0)
    const nearest = boxes.reduce((best, rect, at) => (distance(rect) < distance(boxes[best]!) ? at : best), 0)
    const top = boxes[nearest]?.top ?? 0
    return nearest * minutesOfDay + Math.min(Math.max(y - top, 0), minutesOfDay)
  }

  const begin = (press: ReactPointerEvent) => {
    const target = press.target instanceof Element ? press.target : null
    if (press.button !== 0 || stop.current || target?.closest('[data-fixed]')) return
    const id = target?.closest<HTMLElement>('[data-event]')?.dataset.event
    const item = items.find((one) => one.id === id)
    if (id && !(item && canMove(item))) return
    const isPulled = Boolean(target?.closest('[data-end]'))
    const isTouch = press.pointerType === 'touch'
    const from = minutesAt(press.clientX, press.clientY)
    const old = item && { start: minutesFrom(firstDay, item.start), end: minutesFrom(firstDay, item.end) }
    let isActive = false
    let now: Dragged | undefined

    const follow = (x: number, y: number) => {
      const at = minutesAt(x, y)
      if (!old) {
        // Upwards as well as downwards, within the day.
        const day = Math.floor(from / minutesOfDay) * minutesOfDay
        const [start, end] = [Math.min(from, at), Math.max(from, at)]
        const first = Math.max(Math.floor(start / step) * step, day)
        now = { start: first, end: Math.min(Math.max(snap(end), first + step), day + minutesOfDay) }
      } else if (isPulled) now = { start: old.start, end: Math.max(snap(at), old.start + step) }
      else {
        const start = snap(old.start + at - from)
        now = { start, end: start + old.end - old.start }
      }
      box.current?.show({ ...now, title: item?.title, tone: item?.tone })
    }
    const element = id ? target?.closest<HTMLElement>('[data-event]') : undefined
    const take = (x: number, y: number) => {
      isActive = true
      if (element) element.style.opacity = '0.35'
      follow(x, y)
    }
    const hold = isTouch ? setTimeout(() => take(press.clientX, press.clientY), holdTime) : undefined

    const move = (event: PointerEvent) => {
      const isFar = Math.hypot(event.clientX - press.clientX, event.clientY - press.clientY) > 4
      if (!isActive && isFar && isTouch) return end()
      if (!isActive && !isFar) return
      if (!isActive) take(event.clientX, event.clientY)
      const area = scroller.current?.getBoundingClientRect()
      if (area && event.clientY > area.bottom - edge) scroller.current?.scrollBy(0, 12)
      else if (area && event.clientY < area.top + 100) scroller.current?.scrollBy(0, -12)
      follow(event.clientX, event.clientY)
    }
    const end = () => {
      clearTimeout(hold)
      box.current?.show(undefined)
      if (element) element.style.opacity = ''
      listeners.abort()
      stop.current = undefined
    }
    const drop = () => {
      const result = isActive ? now : undefined
      end()
      if (isActive) {
        // The click that follows opens nothing.
        const swallow = (event: MouseEvent) => event.stopPropagation()
        window.addEventListener('click', swallow, { capture: true, once: true })
        setTimeout(() => window.removeEventListener('click', swallow, { capture: true }))
      }
      if (result) {
        const [start, until] = [timeAt(firstDay, result.start), timeAt(firstDay, result.end)]
        if (!item) onCreate(start, until)
        else if (result.start !== old?.start || result.end !== old.end) onMove(item, start, until)
      } else if (!isActive && !item) {
        const start = Math.floor(from / 30) * 30
        onCreate(timeAt(firstDay, start), timeAt(firstDay, start + 60))
      }
    }
    const listeners = new AbortController()
    const { signal } = listeners
    window.addEventListener('pointermove', move, { signal })
    window.addEventListener('pointerup', drop, { signal })
    window.addEventListener('pointercancel', end, { signal })
    window.addEventListener('keydown', (event) => event.key === 'Escape' && end(), { signal })
    // Once something is held the page no longer scrolls under the finger.
    window.addEventListener('touchmove', (event) => isActive && event.preventDefault(), { signal, passive: false })
    stop.current = end
  }

  /** Saves what the arrows have moved. */
  const settle = () => {
    const now = moved.current
    if (!now) return
    clearTimeout(now.timer)
    moved.current = undefined
    box.current?.show(undefined)
    keepsFocus.current = now.item.id
    onMove(now.item, timeAt(firstDay, now.start), timeAt(firstDay, now.end))
  }
  const giveUp = () => {
    clearTimeout(moved.current?.timer)
    moved.current = undefined
    box.current?.show(undefined)
  }

  /** The arrows move an event, with Shift they pull its end. */
  const press = (event: KeyboardEvent, item: CalendarItem) => {
    if (event.key === 'Escape' && moved.current) {
      event.stopPropagation()
      return giveUp()
    }
    if (!canMove(item) || event.ctrlKey || event.metaKey || event.altKey) return
    const isMirrored = document.documentElement.dir === 'rtl'
    const across = isMirrored ? -minutesOfDay : minutesOfDay
    const by = { ArrowUp: -step, ArrowDown: step, ArrowLeft: -across, ArrowRight: across }[event.key]
    if (by === undefined) return
    event.preventDefault()
    const old = moved.current ?? {
      item,
      start: minutesFrom(firstDay, item.start),
      end: minutesFrom(firstDay, item.end),
    }
    clearTimeout(old.timer)
    const next = event.shiftKey
      ? { start: old.start, end: Math.max(old.end + by, old.start + step) }
      : { start: old.start + by, end: old.end + by }
    // Saved once the keys rest.
    moved.current = { item, ...next, timer: setTimeout(settle, 900) }
    box.current?.show({ ...next, title: item.title, tone: item.tone })
  }

  return { begin, press, settle }
}
