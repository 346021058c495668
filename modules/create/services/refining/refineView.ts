type Point = { x: number; y: number }
type Place = { clientX: number; clientY: number }
type Pointer = Place & { pointerId: number; pointerType: string; buttons: number; currentTarget: Element }

export type RefineParts = {
  stage: HTMLElement
  /** Holds the picture, in its own pixels. */
  sheet: HTMLElement
  /** Shows the true size of the brush. */
  ring: HTMLElement
  /** Says how near the picture is seen. */
  percent: HTMLElement
}

export type RefineView = ReturnType<typeof createRefineView>

const [least, most] = [0.02, 16]
/** Around the whole picture, and above the settings. */
const [edge, below] = [32, 132]
const square = 16

const distance = (one: Point, other: Point) => Math.max(1, Math.hypot(one.x - other.x, one.y - other.y))

/** How near a picture is seen while it is refined. Wheels and two fingers move it; nothing of React draws again meanwhile. */
export function createRefineView() {
  let parts: RefineParts | undefined
  let picture = { width: 0, height: 0 }
  let at = { zoom: 1, x: 0, y: 0, isWhole: true }
  let size = 0
  let last: Point | undefined
  const pointers = new Map<number, Point>()

  const inStage = ({ clientX, clientY }: Place): Point => {
    const { left = 0, top = 0 } = parts?.stage.getBoundingClientRect() ?? {}
    return { x: clientX - left, y: clientY - top }
  }

  function show(): void {
    if (!parts) return
    const { zoom, x, y } = at
    const { sheet, ring, percent } = parts
    sheet.style.transform = `translate(${x}px, ${y}px) scale(${zoom})`
    // The squares behind the picture are as large at any zoom.
    sheet.style.backgroundSize = `${square / zoom}px ${square / zoom}px`
    percent.textContent = `${Math.round(zoom * 100)}%`
    const side = size * zoom
    const isPointing = last !== undefined && pointers.size < 2
    Object.assign(ring.style, { display: isPointing ? 'block' : 'none', width: `${side}px`, height: `${side}px` })
    if (last) ring.style.transform = `translate(${last.x - side / 2}px, ${last.y - side / 2}px)`
  }

  function fit(): void {
    const { clientWidth = 0, clientHeight = 0 } = parts?.stage ?? {}
    const { width, height } = picture
    if (!width || !clientWidth) return
    const high = clientHeight - edge - below
    const zoom = Math.max(least, Math.min((clientWidth - 2 * edge) / width, high / height, 4))
    at = { zoom, x: (clientWidth - width * zoom) / 2, y: edge + (high - height * zoom) / 2, isWhole: true }
    show()
  }

  function zoomAt(factor: number, { x, y }: Point): void {
    const zoom = Math.min(most, Math.max(least, at.zoom * factor))
    const by = zoom / at.zoom
    at = { zoom, x: x - (x - at.x) * by, y: y - (y - at.y) * by, isWhole: false }
    show()
  }

  function pan(x: number, y: number): void {
    at = { ...at, x: at.x + x, y: at.y + y, isWhole: false }
    show()
  }

  function turn(event: WheelEvent): void {
    event.preventDefault()
    if (event.ctrlKey || event.metaKey) zoomAt(Math.exp(-event.deltaY / 200), inStage(event))
    else pan(-event.deltaX, -event.deltaY)
  }

  return {
    fit,
    attach(next: RefineParts): () => void {
      parts = next
      const observer = new ResizeObserver(() => at.isWhole && fit())
      observer.observe(next.stage)
      next.stage.addEventListener('wheel', turn, { passive: false })
      return () => {
        observer.disconnect()
        next.stage.removeEventListener('wheel', turn)
        parts = undefined
      }
    },
    open(next: { width: number; height: number }): void {
      picture = next
      fit()
    },
    setSize(next: number): void {
      size = next
      show()
    },
    zoomBy(factor: number): void {
      const { clientWidth = 0, clientHeight = 0 } = parts?.stage ?? {}
      zoomAt(factor, { x: clientWidth / 2, y: (clientHeight - below) / 2 })
    },
    /** In pixels of the picture. */
    pointOf(place: Place): Point {
      const { x, y } = inStage(place)
      return { x: (x - at.x) / at.zoom, y: (y - at.y) / at.zoom }
    },
    /** False for a second finger, with which the picture is moved. */
    press(event: Pointer): boolean {
      event.currentTarget.setPointerCapture(event.pointerId)
      last = inStage(event)
      pointers.set(event.pointerId, last)
      show()
      return pointers.size === 1
    },
    /** True while the picture is moved, and nothing is drawn. */
    move(event: Pointer): boolean {
      const [now, before] = [inStage(event), last]
      const own = pointers.get(event.pointerId)
      const other = [...pointers].find(([id]) => id !== event.pointerId)?.[1]
      const isDragged = event.buttons === 4
      last = now
      if (own) pointers.set(event.pointerId, now)
      if (isDragged && before) pan(now.x - before.x, now.y - before.y)
      else if (own && other) {
        pan((now.x - own.x) / 2, (now.y - own.y) / 2)
        zoomAt(distance(now, other) / distance(own, other), { x: (now.x + other.x) / 2, y: (now.y + other.y) / 2 })
      } else show()
      return isDragged || other !== undefined
    },
    release({ pointerId, pointerType }: Pointer): void {
      pointers.delete(pointerId)
      // A finger that is gone points at nothing.
      if (pointerType !== 'mouse') last = undefined
      show()
    },
    leave(): void {
      if (pointers.size === 0) last = undefined
      show()
    },
  }
}
