import { useEffect, useRef } from 'react'
import { commonPixels } from '~/modules/photos/compositor/layerPaintBounds'
import { type PhotoEditor, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { lookAtPhoto } from '~/modules/photos/selections/seenPixels'
import { drawNewest } from '~/modules/photos/stage/drawNewest'
import { toPhoto } from '~/modules/photos/stage/view'
import { renderBelow } from './refining'

const mostPixels = 1_200_000

/** What is in view, with a little more around it. */
function partInView({ view, room, photo }: PhotoEditor) {
  const { zoom } = view.get()
  const corner = toPhoto(view.get(), { x: 0, y: 0 })
  const [width, height] = [room.get().width / zoom, room.get().height / zoom]
  const around = { x: corner.x - width / 8, y: corner.y - height / 8, width: width * 1.25, height: height * 1.25 }
  const content = photo.content.get()
  const part = commonPixels({ x: 0, y: 0, width: content.width, height: content.height }, around)
  if (!part) return undefined
  return { part, scale: Math.min(1, zoom * devicePixelRatio, Math.sqrt(mostPixels / (part.width * part.height))) }
}

/** Covers what is not selected, by the edge as it would be. */
export function RefineOverlay() {
  const editor = usePhotoEditor()
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    const { refining, desk, view, room, photo, selection } = editor
    let below: Promise<HTMLCanvasElement> | undefined
    let seen = ''
    let shownPart = { x: 0, y: 0, width: 0, height: 0 }
    const place = () => {
      const { zoom, x, y } = view.get()
      if (!canvas.current) return
      canvas.current.style.left = `${shownPart.x * zoom + x}px`
      canvas.current.style.top = `${shownPart.y * zoom + y}px`
      canvas.current.style.width = `${shownPart.width * zoom}px`
      canvas.current.style.height = `${shownPart.height * zoom}px`
    }
    const { want, stop } = drawNewest(async () => {
      const [open, shown] = [refining.get(), partInView(editor)]
      if (!open || !shown) return
      const sight = JSON.stringify(shown)
      if (sight !== seen) await lookAtPhoto(editor)
      seen = sight
      const { preview } = await desk.ask({ kind: 'refine', settings: open.settings, isForLayer: false, shown })
      const ground = open.ground === 'layers' ? await (below ??= renderBelow(editor)) : undefined
      const context = canvas.current?.getContext('2d')
      if (!preview || !context) return
      const { width, height } = preview
      Object.assign(context.canvas, { width, height })
      context.fillStyle = open.ground === 'black' ? '#000000' : '#ffffff'
      context.fillRect(0, 0, width, height)
      const { part } = shown
      const scale = (ground?.width ?? 0) / photo.content.get().width
      if (ground)
        context.drawImage(
          ground,
          part.x * scale,
          part.y * scale,
          part.width * scale,
          part.height * scale,
          ...([0, 0, width, height] as const),
        )
      context.globalCompositeOperation = 'destination-out'
      context.drawImage(preview, 0, 0)
      preview.close()
      shownPart = part
      place()
    })
    const stops = [
      refining.subscribe(want),
      view.subscribe(want),
      view.subscribe(place),
      room.subscribe(want),
      selection.subscribe(want),
    ]
    want()
    return () => {
      stop()
      stops.forEach((end) => end())
    }
  }, [editor])
  return <canvas ref={canvas} width={1} height={1} className="pointer-events-none absolute" />
}
