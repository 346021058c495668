import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type PointerEvent } from 'react'
import { classes } from '~/shared/ui/classes'
import { largerZoom, smallerZoom, ZoomBar } from './ZoomBar'

type Props = {
  src: string
  /** The small one of the list stands there until it has come. */
  before?: string
  /** The picture in all its pixels, for a closer look. */
  whole?: string
  name: string
  onError: () => void
}

type Size = { width: number; height: number }

/** A picture, whole and never larger than its pixels until one comes closer. Then it is moved like a map. */
export function ZoomedPicture({ src, before, whole = src, name, onError }: Props) {
  const stage = useRef<HTMLDivElement>(null)
  const picture = useRef<HTMLImageElement>(null)
  const [isLoaded, setLoaded] = useState(false)
  const [{ zoom, fitted }, setView] = useState<{ zoom: number; fitted?: Size }>({ zoom: 1 })
  const middle = useRef({ x: 0.5, y: 0.5 })

  const zoomTo = (next: number) => {
    const [box, image] = [stage.current, picture.current]
    if (!box || !image || !isLoaded) return
    middle.current = {
      x: (box.scrollLeft + box.clientWidth / 2) / box.scrollWidth,
      y: (box.scrollTop + box.clientHeight / 2) / box.scrollHeight,
    }
    const size = zoom === 1 ? { width: image.clientWidth, height: image.clientHeight } : fitted
    setView({ zoom: next, fitted: size })
  }
  // What was in the middle stays there.
  useLayoutEffect(() => {
    const box = stage.current
    if (!box) return
    box.scrollLeft = middle.current.x * box.scrollWidth - box.clientWidth / 2
    box.scrollTop = middle.current.y * box.scrollHeight - box.clientHeight / 2
  }, [zoom])

  const turn = useEffectEvent((event: WheelEvent) => {
    if (!event.ctrlKey && !event.metaKey) return
    event.preventDefault()
    zoomTo(event.deltaY < 0 ? largerZoom(zoom) : smallerZoom(zoom))
  })
  useEffect(() => {
    const box = stage.current
    // React listens to the wheel without a say in what the browser does.
    box?.addEventListener('wheel', turn, { passive: false })
    return () => box?.removeEventListener('wheel', turn)
  }, [])

  const isClose = zoom > 1 && fitted
  const move = (event: PointerEvent) => {
    if (event.pointerType === 'mouse' && event.buttons === 1)
      stage.current?.scrollBy(-event.movementX, -event.movementY)
  }
  return (
    <>
      <div
        ref={stage}
        data-fills={isClose ? '' : undefined}
        onPointerMove={isClose ? move : undefined}
        // A finger moves the picture then, and does not go on to the next file.
        onTouchStart={isClose ? (event) => event.stopPropagation() : undefined}
        className={classes('flex size-full min-h-0', isClose && 'cursor-grab overflow-auto active:cursor-grabbing')}
      >
        <img
          ref={picture}
          src={isClose ? whole : src}
          alt={name}
          draggable={false}
          onLoad={() => setLoaded(true)}
          onError={onError}
          style={{
            ...(isClose && { width: fitted.width * zoom, height: fitted.height * zoom }),
            ...(before && !isLoaded && { background: `url("${before}") center / contain no-repeat` }),
          }}
          className={classes(
            'm-auto object-contain shadow-md',
            isClose ? 'max-w-none shrink-0' : 'max-h-full max-w-full',
          )}
        />
      </div>
      <ZoomBar zoom={zoom} onZoom={zoomTo} />
    </>
  )
}
