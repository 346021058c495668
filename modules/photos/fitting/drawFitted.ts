import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { Artwork, FittedLook, Quad } from '~/modules/photos/model/fitted'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { type Mesh, surfacesOf } from './meshes'
import { quadFrame } from './quads'
import { shadeArtworkByBase } from './shading'
import { meshWarp, roundCanvasCorners } from './warp'

/** A part of the photo, drawn so many times as large. */
export type Sight = Box & { scale: number }

type Sources = {
  /** A design, at most so many pixels wide as it is wanted. */
  read: (artwork: Artwork, wide: number) => PixelBuffer | undefined
  /** A whole face of a box, with a design that is moved or sized on it. */
  readFace: (artwork: Artwork, width: number, height: number) => PixelBuffer | undefined
  /** What lies below, there. */
  readBase: (part: Sight) => PixelBuffer
}

const apart = (one: Point, other: Point) => Math.hypot(other.x - one.x, other.y - one.y)

/** How large a picture on the mesh would be if it lay flat, by how it is seen in the middle. */
function flatSize(mesh: Mesh): { width: number; height: number } {
  const [rows, columns] = [mesh.length - 1, (mesh[0]?.length ?? 1) - 1]
  const [row, column] = [Math.floor(rows / 2), Math.floor(columns / 2)]
  const at = (down: number, aside: number): Point => mesh[down]?.[aside] ?? { x: 0, y: 0 }
  if (rows === 1) {
    const { w, h } = quadFrame([at(0, 0), at(0, 1), at(1, 1), at(1, 0)])
    return { width: w, height: h }
  }
  return {
    width: apart(at(row, column - 1), at(row, column)) * columns,
    height: apart(at(row - 1, column), at(row, column)) * rows,
  }
}

/** The same picture in the middle of a larger or smaller one. */
function onGround(image: PixelBuffer, width: number, height: number): PixelBuffer {
  if (width === image.width && height === image.height) return image
  const ground = new PixelBuffer(width, height)
  const [left, top] = [Math.floor((width - image.width) / 2), Math.floor((height - image.height) / 2)]
  const [from, to] = [Math.max(0, -left), Math.min(image.width, width - left)]
  for (let row = Math.max(0, -top); row < Math.min(image.height, height - top); row++) {
    const start = row * image.width
    const line = image.data.subarray((start + from) * 4, (start + to) * 4)
    ground.data.set(line, ((row + top) * width + left + from) * 4)
  }
  return ground
}

const isMoved = ({ scale = 100, x = 0, y = 0 }: Artwork) => scale !== 100 || x !== 0 || y !== 0

/** A design as it covers its surface: whole on flat things and tubes, over all of balls and the faces of boxes. */
function textureOf(
  mesh: Mesh,
  artwork: Artwork,
  { projection, rounding }: FittedLook,
  { read, readFace }: Sources,
): PixelBuffer | undefined {
  const { width, height } = flatSize(mesh)
  if (width < 1 || height < 1) return undefined
  if (projection === 'cube' && isMoved(artwork)) {
    const face = readFace(artwork, width, height)
    return face && roundCanvasCorners(face, rounding)
  }
  const isFlat = projection === 'plane'
  const isCovering = projection === 'sphere' || projection === 'cube'
  const isOnSide = (artwork.turn ?? 0) % 180 !== 0
  const ratio = isOnSide ? artwork.height / artwork.width : artwork.width / artwork.height
  const isWide = ratio > width / height
  const wide = isFlat || isWide !== isCovering ? width : height * ratio
  const image = read(artwork, wide)
  if (!image) return undefined
  const surface = width / height
  const size = isFlat
    ? image
    : isWide !== isCovering
      ? { width: image.width, height: Math.max(1, Math.round(image.width / surface)) }
      : { width: Math.max(1, Math.round(image.height * surface)), height: image.height }
  if (isCovering) return roundCanvasCorners(onGround(image, size.width, size.height), rounding)
  return onGround(roundCanvasCorners(image, rounding), size.width, size.height)
}

/** The part of the photo that a design covers, within what is seen of it. */
function coveredPart(meshes: Mesh[], { width, height }: Box): Box | undefined {
  const points = meshes.flat(2)
  const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)]
  const [x, y] = [Math.max(0, Math.floor(Math.min(...xs)) - 1), Math.max(0, Math.floor(Math.min(...ys)) - 1)]
  const right = Math.min(Math.ceil(width), Math.ceil(Math.max(...xs)) + 1)
  const bottom = Math.min(Math.ceil(height), Math.ceil(Math.max(...ys)) + 1)
  return right > x && bottom > y ? { x, y, width: right - x, height: bottom - y } : undefined
}

/** A design on its surface, with the light that falls there, and where it lies in what is seen. */
export function drawMockupProjection(
  look: FittedLook,
  corners: Quad,
  sight: Sight,
  sources: Sources,
): { image: PixelBuffer; part: Box } | undefined {
  const { scale } = sight
  const seen = ({ x, y }: Point): Point => ({ x: (x - sight.x) * scale, y: (y - sight.y) * scale })
  const [a, b, c, d] = corners
  const surfaces = surfacesOf([seen(a), seen(b), seen(c), seen(d)], look).flatMap(({ face, mesh }) => {
    const artwork = face ? look.faces[face] : look.artwork
    return artwork ? [{ artwork, mesh }] : []
  })
  const room = { ...sight, width: sight.width * scale, height: sight.height * scale }
  const part = coveredPart(
    surfaces.map(({ mesh }) => mesh),
    room,
  )
  if (!part) return undefined
  const image = new PixelBuffer(part.width, part.height)
  for (const { artwork, mesh } of surfaces) {
    const texture = textureOf(mesh, artwork, look, sources)
    const moved = mesh.map((row) => row.map(({ x, y }) => ({ x: x - part.x, y: y - part.y })))
    if (texture) meshWarp(texture, moved, image)
  }
  if (look.light <= 0) return { image, part }
  const base = sources.readBase({
    x: sight.x + part.x / scale,
    y: sight.y + part.y / scale,
    width: part.width,
    height: part.height,
    scale,
  })
  return { image: shadeArtworkByBase(base, image, look.light / 100), part }
}
