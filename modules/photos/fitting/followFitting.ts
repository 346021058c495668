import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { drawNewest } from '~/modules/photos/stage/drawNewest'
import { createFitter, type OpenFitting } from './openFitting'

const mostPixels = 1_600_000

/** Keeps the picture of the fitted design on a canvas, and draws it only when something has moved. Gives back how to stop. */
export function followFitting(editor: PhotoEditor, canvas: HTMLCanvasElement): () => void {
  const { fitting, view, room, photo } = editor
  const fitter = createFitter()
  let isGone = false
  let ground: unknown[] = []

  /** What lies below is read again only where it may be another. */
  async function prepare(open: OpenFitting): Promise<void> {
    const now = [photo.content.get().layers, open.baseId, open.layerId, open.limit]
    if (now.some((one, at) => one !== ground[at])) {
      await fitter.setGround(editor, open)
      ground = now
    }
    await fitter.read(open)
  }

  async function draw(): Promise<void> {
    const open = fitting.get()
    const { width, height } = room.get()
    if (!open || width === 0) return
    await prepare(open)
    const { zoom, x, y } = view.get()
    const ratio = Math.min(devicePixelRatio, Math.sqrt(mostPixels / (width * height)))
    const sight = { x: -x / zoom, y: -y / zoom, width: width / zoom, height: height / zoom, scale: zoom * ratio }
    const { corners, projection, bulge, rounding, light, box, artwork, faces } = open
    const look = { projection, bulge, rounding, light, box, artwork, faces }
    const { patch } = await fitter.ask({ kind: 'draw', look, corners, sight })
    if (isGone) return
    // This clears it, too.
    Object.assign(canvas, { width: Math.round(width * ratio), height: Math.round(height * ratio) })
    if (!patch) return
    const { data, part } = patch
    canvas.getContext('2d')?.putImageData(new ImageData(data, part.width, part.height), part.x, part.y)
  }

  const { want, stop } = drawNewest(draw)
  const stops = [fitting, view, room, photo.content].map(({ subscribe }) => subscribe(want))
  want()
  return () => {
    isGone = true
    stop()
    stops.forEach((end) => end())
    fitter.close()
  }
}
