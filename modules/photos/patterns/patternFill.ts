/*
 * Builds a repeatable unit from a picture, lays out its grid in whole pixels and paints it over an
 * area. The unit from buildPatternTile goes into drawPatternFill, which asks patternGrid for sizes
 * and phases and joinTiles for a larger piece when the cells are small. drawPatternTileOutline
 * uses the same patternGrid, so with equal numbers and no rotation its frame lies on a tile that
 * the fill draws. Spacing is a percentage of the tile, offsets are fractions of a cell, and scale
 * is a factor, not a percentage.
 */
import { newCanvas } from '~/modules/photos/compositor/ScratchPool'

export const patternModes = ['tile', 'mirror-h', 'mirror-v', 'mirror-both'] as const
export type PatternMode = (typeof patternModes)[number]

type Size = { width: number; height: number }
type Unit = CanvasImageSource & Size

/** What is repeated: the picture itself, or the picture beside its mirror images. */
export function buildPatternTile(image: Unit, mode: PatternMode): Unit {
  const { width, height } = image
  // An empty picture comes back as it is, and drawPatternFill stops on a zero side before it
  // divides by anything.
  if (mode === 'tile' || width === 0 || height === 0) return image
  const [isAcross, isDown] = [mode !== 'mirror-v', mode !== 'mirror-h']
  const canvas = newCanvas(isAcross ? 2 * width : width, isDown ? 2 * height : height)
  const context = canvas.getContext('2d')
  const draw = (across: 1 | -1, down: 1 | -1) => {
    // A scale of -1 flips around the origin, so the shift by twice the size brings the copy back
    // into view. With a width of 10, column 0 lands at 20 and column 10 at 10, right beside the
    // original.
    context?.setTransform(across, 0, 0, down, across === 1 ? 0 : 2 * width, down === 1 ? 0 : 2 * height)
    context?.drawImage(image, 0, 0)
  }
  draw(1, 1)
  if (isAcross) draw(-1, 1)
  if (isDown) draw(1, -1)
  if (isAcross && isDown) draw(-1, -1)
  return canvas
}

/**
 * The second remainder lifts negative values: -0.25 gives 0.75, and 1.25 gives 0.25.
 */
const fraction = (value: number) => ((value % 1) + 1) % 1
const percent = (value: number) => Math.min(100, Math.max(0, value))
/** What is exact in numbers may lie a trace below. */
const floor = (value: number) => Math.floor(value + 1e-6)

/** How large the tiles are, how far apart they stand, and where the first one lies. */
export function patternGrid(
  unit: Size,
  scale: number,
  spacingX: number,
  offsetX: number,
  offsetY: number,
  spacingY = -1,
) {
  // The trace added in floor matters here: 100 * 0.29 comes out just below 29 and would otherwise
  // lose a pixel. The minimum of 1 keeps the steps of the drawing loops above zero.
  const [tileW, tileH] = [Math.max(1, floor(unit.width * scale)), Math.max(1, floor(unit.height * scale))]
  const cellW = tileW + floor((tileW * percent(spacingX)) / 100)
  // A negative spacingY, which is also the default, means the same percentage as across.
  const cellH = tileH + floor((tileH * percent(spacingY < 0 ? spacingX : spacingY)) / 100)
  // Rounding can give the whole cell, as 0.99 of 10 does; that is the same grid as a phase of 0.
  const [phaseX, phaseY] = [Math.round(fraction(offsetX) * cellW), Math.round(fraction(offsetY) * cellH)]
  return { tileW, tileH, cellW, cellH, phaseX, phaseY }
}

/** Small tiles are joined in a larger piece first, as there may be millions of them. */
const enough = 256

/**
 * Cells of 100 by 100 make 3 by 3 copies, so a piece of 300 by 300 is joined. Cells of 128 make
 * only 2 by 2, fewer than 8, and the unit is drawn directly. The piece holds whole cells with
 * their gaps, so stepping by its size keeps the grid.
 */
function joinTiles(unit: Unit, { tileW, tileH, cellW, cellH }: ReturnType<typeof patternGrid>) {
  const [columns, rows] = [Math.ceil(enough / cellW), Math.ceil(enough / cellH)]
  if (columns * rows < 8) return { piece: unit, width: tileW, height: tileH, stepX: cellW, stepY: cellH }
  const piece = newCanvas(columns * cellW, rows * cellH)
  const context = piece.getContext('2d')
  for (let row = 0; row < rows; row++)
    for (let column = 0; column < columns; column++) context?.drawImage(unit, column * cellW, row * cellH, tileW, tileH)
  return { piece, width: piece.width, height: piece.height, stepX: piece.width, stepY: piece.height }
}

/** Repeats a unit over an area whose corner lies at 0, 0. */
export function drawPatternFill(
  context: CanvasRenderingContext2D,
  unit: Unit,
  width: number,
  height: number,
  scale: number,
  spacingX: number,
  offsetX: number,
  offsetY: number,
  rotation: number,
  opacity: number,
  spacingY?: number,
): void {
  if (unit.width === 0 || unit.height === 0) return
  const grid = patternGrid(unit, scale, spacingX, offsetX, offsetY, spacingY)
  const { phaseX, phaseY } = grid
  const { piece, stepX, stepY, ...size } = joinTiles(unit, grid)
  context.save()
  context.globalAlpha *= percent(opacity) / 100
  if (rotation !== 0) {
    context.translate(width / 2, height / 2)
    context.rotate((rotation * Math.PI) / 180)
    context.translate(-width / 2, -height / 2)
  }
  // A turned area reaches beyond its own edges, and its diagonal is enough to cover the corners.
  // One more step each way covers tiles that are cut by the edge.
  const margin = (rotation === 0 ? 0 : Math.ceil(Math.hypot(width, height))) + stepX + stepY
  // Going back in whole steps keeps the phase. With a phase of 30, steps of 100 and a margin of
  // 200, three steps back give -270.
  const left = phaseX - Math.ceil((phaseX + margin) / stepX) * stepX
  const top = phaseY - Math.ceil((phaseY + margin) / stepY) * stepY
  for (let y = top; y < height + margin; y += stepY)
    for (let x = left; x < width + margin; x += stepX)
      context.drawImage(piece, Math.round(x), Math.round(y), size.width, size.height)
  context.restore()
}

/** Marks the first tile, by which the others hang. */
export function drawPatternTileOutline(
  context: CanvasRenderingContext2D,
  unit: Size,
  scale: number,
  spacingX: number,
  offsetX: number,
  offsetY: number,
  spacingY?: number,
): void {
  const { tileW, tileH, phaseX: x, phaseY: y } = patternGrid(unit, scale, spacingX, offsetX, offsetY, spacingY)
  const stroke = (color: string, width: number, dashes: number[], shift: number) => {
    context.strokeStyle = color
    context.lineWidth = width
    context.setLineDash(dashes)
    context.lineDashOffset = shift
    context.strokeRect(x + 0.5, y + 0.5, tileW - 1, tileH - 1)
  }
  context.save()
  context.shadowColor = 'rgba(0, 0, 0, 0.6)'
  context.shadowBlur = 3
  stroke('rgba(255, 255, 255, 0.9)', 1.5, [6, 4], 0)
  context.shadowColor = 'transparent'
  // Shifted by 5, the blue dashes run from 5 to 9 of every 10 pixels, mostly in the white line's
  // gap from 6 to 10, so the frame shows on light and dark pictures.
  stroke('#2f6fed', 1, [4, 6], 5)
  context.fillStyle = '#2f6fed'
  for (const [left, top] of [
    [x, y],
    [x + tileW, y],
    [x, y + tileH],
    [x + tileW, y + tileH],
  ])
    context.fillRect((left ?? 0) - 2, (top ?? 0) - 2, 4, 4)
  context.restore()
}
