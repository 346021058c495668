import type { Recording } from '~/modules/exchange/services/drawn/canvasSurface'
import type { Painter } from './createPainter'
import { createPart, type Part } from './scene'

/** No graphics card takes larger ones for sure. */
const longestSide = 4096
/** Of all pictures together; those that were not seen for longest go first. */
const budget = 256 * 1024 * 1024

/** An element that is drawn as a picture of itself, each time as sharp as it is looked at. */
export type Painting = {
  part: Part
  recording?: Recording
  /** Pixels of the picture for one of the page; 0 where it has to be drawn anew. */
  resolution: number
  bytes: number
  seenAt: number
}

export const createPainting = (): Painting => ({ part: createPart(), resolution: 0, bytes: 0, seenAt: 0 })

/** Keeps the pictures of paintings, no more of them than there is room for. */
export function createPictures({ createPicture, deletePicture }: Painter) {
  const all = new Set<Painting>()
  let total = 0

  function drop(painting: Painting): void {
    const { picture } = painting.part.figure ?? {}
    if (picture) deletePicture(picture)
    total -= painting.bytes
    painting.part.figure = undefined
    painting.bytes = painting.resolution = 0
    all.delete(painting)
  }

  return {
    drop,
    total: () => total,
    /** Draws it anew where it is not as sharp as wanted. Says whether it did. */
    sharpen(painting: Painting, wanted: number): boolean {
      const box = painting.recording?.bounds()
      painting.seenAt = performance.now()
      if (!box || !painting.recording) return false
      const resolution = Math.min(wanted, longestSide / (Math.max(box.width, box.height) + 2))
      if (Math.abs(painting.resolution / resolution - 1) < 0.001) return false
      // On whole pixels, with one around it, so that no edge is cut.
      const [left, top] = [Math.floor(box.x * resolution) - 1, Math.floor(box.y * resolution) - 1]
      const width = Math.ceil((box.x + box.width) * resolution) + 1 - left
      const height = Math.ceil((box.y + box.height) * resolution) + 1 - top
      const canvas = Object.assign(document.createElement('canvas'), { width, height })
      const context = canvas.getContext('2d')
      if (!context) return false
      context.setTransform(resolution, 0, 0, resolution, -left, -top)
      painting.recording.draw(context)
      drop(painting)
      painting.part.figure = {
        kind: 'picture',
        x: left / resolution,
        y: top / resolution,
        width: width / resolution,
        height: height / resolution,
        picture: createPicture(canvas),
      }
      painting.resolution = resolution
      painting.bytes = width * height * 4
      total += painting.bytes
      all.add(painting)
      return true
    },
    /** Lets go of what was seen last longest ago, until the rest has room. */
    keepWithinBudget(isSeen: (painting: Painting) => boolean): void {
      if (total <= budget) return
      for (const painting of [...all].toSorted((first, second) => first.seenAt - second.seenAt)) {
        if (total <= budget) return
        if (!isSeen(painting)) drop(painting)
      }
    },
  }
}
