/*
 * Draws a frame into a small WebP file, and lets such pictures stand in for live frames in the
 * scene. A still is put into the same parent as the part it replaces, which is hidden but not
 * removed, so dropping the still shows that part again. The map holds what is needed to undo this:
 * the still's part, the hidden one and the texture.
 */
import type { Box } from '~/shared/drawing/page/element'
import type { CanvasPictures } from './canvasPictures'
import type { Painter } from './createPainter'
import { paintElements, type Subject } from './paintElements'
import { createPart, type Part, putPart, removePart } from './scene'

/** In pixels: enough to know a frame again. */
const longestSide = 640

/** A frame with all that lies in it, as a small file. */
export async function drawSmall(subject: Subject, files: CanvasPictures): Promise<Blob | null> {
  const { width = 1, height = 1 } = subject.element
  // Never enlarges: 1280 by 800 gives 0.5, while 300 by 200 stays at 1.
  const scale = Math.min(1, longestSide / Math.max(width, height))
  const [recording] = await paintElements([subject], files)
  const size = { width: Math.ceil(width * scale), height: Math.ceil(height * scale) }
  const canvas = Object.assign(document.createElement('canvas'), size)
  const context = canvas.getContext('2d')
  if (!context || !recording) return null
  // The sides were rounded up, so each axis has its own scale: 1000 by 333 becomes 640 by 214,
  // filled to the last row.
  context.scale(size.width / width, size.height / height)
  recording.draw(context)
  return new Promise((resolve) => canvas.toBlob(resolve, 'image/webp', 0.8))
}

type Still = { part: Part; inner: Part; picture: WebGLTexture }

/** Pictures of whole frames, each in the place of all that lies in one. */
export function createStills({ createPicture, deletePicture }: Painter) {
  const stills = new Map<string, Still>()

  function drop(id: string): boolean {
    const still = stills.get(id)
    if (!still) return false
    removePart(still.part)
    deletePicture(still.picture)
    still.inner.isShown = true
    return stills.delete(id)
  }

  return {
    drop,
    ids: () => [...stills.keys()],
    show(id: string, { width, height }: Partial<Box>, inner: Part, drawing: HTMLImageElement): void {
      // Must come before the map entry is replaced, or the earlier texture could no longer be
      // freed.
      drop(id)
      if (!inner.parent || !width || !height) return
      const picture = createPicture(drawing, true)
      const part = createPart({ kind: 'picture', x: 0, y: 0, width, height, picture })
      putPart(inner.parent, part)
      inner.isShown = false
      stills.set(id, { part, inner, picture })
    },
  }
}
