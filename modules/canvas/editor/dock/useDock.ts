import { type KeyboardEvent, type PointerEvent, useRef, useState } from 'react'
import { chooseDockEdge, type DockEdge } from './chooseDockEdge'
import { readSafeAreaInsets } from './readSafeAreaInsets'

const edges: DockEdge[] = ['bottom', 'left', 'right']
const keys: Record<string, DockEdge> = { ArrowLeft: 'left', ArrowRight: 'right', ArrowDown: 'bottom' }

const between = (value: number, least: number, most: number) => Math.max(least, Math.min(most, value))

function storedEdge(storageKey: string): DockEdge {
  try {
    return edges.find((edge) => edge === localStorage.getItem(storageKey)) ?? 'bottom'
  } catch {
    return 'bottom'
  }
}

/** A panel that is dragged by its grip to an edge of the area in which it lies, and found there again. */
export function useDock(storageKey: string) {
  const panel = useRef<HTMLDivElement>(null)
  const [edge, setEdge] = useState(() => storedEdge(storageKey))

  function dock(next: DockEdge): void {
    setEdge(next)
    try {
      localStorage.setItem(storageKey, next)
    } catch {
      // It stays there until the page is closed.
    }
  }

  function drag(start: PointerEvent<HTMLElement>): void {
    const node = panel.current
    const area = node?.offsetParent?.getBoundingClientRect()
    if (!node || !area) return
    const box = node.getBoundingClientRect()
    const { width, height } = box
    const insets = readSafeAreaInsets()
    const dragging = new AbortController()
    const { signal } = dragging
    const grip = start.currentTarget
    grip.setPointerCapture(start.pointerId)
    let place: { x: number; y: number } | undefined
    const move = ({ clientX, clientY }: globalThis.PointerEvent) => {
      place = {
        x: between(box.x - area.x + clientX - start.clientX, insets.left, area.width - width - insets.right),
        y: between(box.y - area.y + clientY - start.clientY, 0, area.height - height - insets.bottom),
      }
      node.style.transform = `translate(${place.x - box.x + area.x}px, ${place.y - box.y + area.y}px)`
    }
    const stop = (event: globalThis.PointerEvent) => {
      dragging.abort()
      node.style.transform = ''
      if (!place || event.type === 'pointercancel') return
      dock(chooseDockEdge(place.x, place.y, width, height, area.width, area.height, edges))
    }
    grip.addEventListener('pointermove', move, { signal })
    grip.addEventListener('pointerup', stop, { signal })
    grip.addEventListener('pointercancel', stop, { signal })
  }

  function press(event: KeyboardEvent): void {
    const next = keys[event.key]
    if (!next) return
    event.preventDefault()
    dock(next)
  }
  return { panel, edge, grip: { onPointerDown: drag, onKeyDown: press } }
}
