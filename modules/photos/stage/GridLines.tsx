import { useEffect, useRef } from 'react'
import { drawLayoutGrids } from '~/modules/photos/grids/layoutGrids'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useObservable } from '~/shared/editor/observable'

/** The grids of the photo over it, and where a dragged box has caught. */
export function GridLines() {
  const { photo, view, room, guides } = usePhotoEditor()
  const { width, height, grids } = useObservable(photo.content)
  const { zoom, x, y } = useObservable(view)
  const size = useObservable(room)
  const caught = useObservable(guides)
  const canvas = useRef<HTMLCanvasElement>(null)
  const isShown = grids?.some(({ enabled }) => enabled) === true
  useEffect(() => {
    const context = canvas.current?.getContext('2d')
    if (!context || !grids) return
    context.clearRect(0, 0, size.width, size.height)
    drawLayoutGrids(context, x, y, width * zoom, height * zoom, zoom, grids)
  }, [grids, x, y, zoom, width, height, size])
  return (
    <>
      {isShown && (
        <canvas ref={canvas} width={size.width} height={size.height} className="pointer-events-none absolute inset-0" />
      )}
      {caught.x !== undefined && (
        <span
          className="pointer-events-none absolute w-px bg-primary"
          style={{ left: x + caught.x * zoom, top: y, height: height * zoom }}
        />
      )}
      {caught.y !== undefined && (
        <span
          className="pointer-events-none absolute h-px bg-primary"
          style={{ top: y + caught.y * zoom, left: x, width: width * zoom }}
        />
      )}
    </>
  )
}
