/** The part of a picture that is kept: its middle, as shares of width and height, and how near it is. */
export type PhotoCrop = { x: number; y: number; zoom: number }

export const wholePhoto: PhotoCrop = { x: 0.5, y: 0.5, zoom: 1 }

type Size = { width: number; height: number }

/** The square in pixels of the picture. It never reaches beyond an edge. */
export function squareOf({ width, height }: Size, { x, y, zoom }: PhotoCrop) {
  const side = Math.min(width, height) / Math.max(1, zoom)
  const within = (middle: number, length: number) => Math.min(length - side, Math.max(0, middle * length - side / 2))
  return { left: within(x, width), top: within(y, height), side }
}

/** The crop after the picture was moved by so many of its pixels. */
export function movedCrop(size: Size, crop: PhotoCrop, right: number, down: number): PhotoCrop {
  const { left, top, side } = squareOf(size, crop)
  const moved = { ...crop, x: (left + side / 2 - right) / size.width, y: (top + side / 2 - down) / size.height }
  const kept = squareOf(size, moved)
  return { ...crop, x: (kept.left + side / 2) / size.width, y: (kept.top + side / 2) / size.height }
}
