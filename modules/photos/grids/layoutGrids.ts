/*
 * Turns layout grids into positions along a length, and puts boxes that are moved, dropped or
 * resized onto them. The same track arithmetic serves both snapping and drawing, so what is seen
 * and what catches agree. Callers first ask for targets, edges or spans in a snap mode, then pass
 * these with a box and a threshold to a snapping function, all in the same unit. Drawing instead
 * takes lengths on the screen and a zoom. No state is kept between calls.
 */
import type { GridSnapMode, LayoutGrid } from '~/modules/photos/model/photoLayer'
import type { Box } from '~/shared/drawing/vectors/geometry'

export type SnapTargets = { x: number[]; y: number[] }
export type ColumnSpan = { left: number; right: number; width: number; center: number }
export type Handle = 'n' | 'ne' | 'e' | 'se' | 's' | 'sw' | 'w' | 'nw'

type Track = { start: number; size: number }

/** Columns or rows between two margins; none where the gaps leave no room for them. */
function tracks(length: number, before: number, after: number, count: number, gutter: number): Track[] {
  // A count of zero or less is treated as one, which also keeps the division below from failing.
  const many = Math.max(1, count)
  // There is one gap less than there are tracks: 1000 without margins, in 3 with gaps of 20, gives
  // (1000 - 40) / 3 = 320. Wide gaps can make this negative.
  const size = (Math.max(0, length - after - before) - (many - 1) * gutter) / many
  if (size <= 0) return []
  return Array.from({ length: many }, (_, at) => ({ start: before + at * (size + gutter), size }))
}

/**
 * A row grid has no columns, whatever number its columns field holds.
 */
const columnsOf = (grid: LayoutGrid, width: number) =>
  grid.type === 'row' ? [] : tracks(width, grid.marginLeft, grid.marginRight, grid.columns, grid.gutter)
const rowsOf = (grid: LayoutGrid, height: number) =>
  grid.type === 'column' ? [] : tracks(height, grid.marginTop, grid.marginBottom, grid.rows, grid.gutter)

const snapsAcross = (mode: GridSnapMode) => mode === 'auto' || mode === 'grid' || mode === 'column'
const snapsDown = (mode: GridSnapMode) => mode === 'auto' || mode === 'grid' || mode === 'row'

/** Cells count for columns and for rows, too. */
const isMeant = ({ enabled, type }: LayoutGrid, mode: GridSnapMode) =>
  enabled && (mode === 'auto' || type === 'grid' || type === mode)

/**
 * A Set keeps the order of first appearance, which decides ties in snapAlong. Values that are not
 * finite are dropped.
 */
const once = (values: number[]) => [...new Set(values)].filter(Number.isFinite)
/**
 * A column from 340 that is 320 wide gives 340, 500 and 660.
 */
const places = ({ start, size }: Track) => [start, start + size / 2, start + size]

/** Where boxes catch: the edges and the middle of the photo, and of each column and row. */
export function layoutSnapTargets(grids: LayoutGrid[], width: number, height: number, mode: GridSnapMode): SnapTargets {
  // Without this, the edges and the middle of the photo would still be targets.
  if (mode === 'none') return { x: [], y: [] }
  const kept = grids.filter((grid) => isMeant(grid, mode))
  return {
    x: once([0, width / 2, width, ...kept.flatMap((grid) => columnsOf(grid, width).flatMap(places))]),
    y: once([0, height / 2, height, ...kept.flatMap((grid) => rowsOf(grid, height).flatMap(places))]),
  }
}

/** The nearest place at which an edge or the middle lies on a target; the first of several. */
function snapAlong(start: number, size: number, targets: number[], threshold: number): number {
  // With no targets the distance stays infinite, so the start is returned unchanged.
  let [best, nearest] = [start, Infinity]
  for (const target of targets)
    for (const offset of [0, size / 2, size]) {
      const distance = Math.abs(target - offset - start)
      // Strictly less, so that the earlier target wins a tie; the photo's own lines come first in
      // the lists of layoutSnapTargets.
      if (distance < nearest) [best, nearest] = [target - offset, distance]
    }
  return nearest <= threshold ? best : start
}

/** How far a box moves that catches on what is near. */
export function snapMoveOffset(
  box: Box,
  dx: number,
  dy: number,
  targets: SnapTargets,
  threshold: number,
  mode: GridSnapMode,
): { dx: number; dy: number } {
  // snapAlong gives a position, so the box's old one is taken off again: from 330 moved by 4,
  // caught at 340, the offset is 10.
  return {
    dx: snapsAcross(mode) ? snapAlong(box.x + dx, box.width, targets.x, threshold) - box.x : dx,
    dy: snapsDown(mode) ? snapAlong(box.y + dy, box.height, targets.y, threshold) - box.y : dy,
  }
}

/** Where a dragged edge catches, from the left. */
export function columnEdges(grids: LayoutGrid[], width: number, mode: GridSnapMode): number[] {
  // The mode decides here just whether there are edges at all; after that, each enabled grid that
  // has columns counts.
  if (!snapsAcross(mode)) return []
  const edges = grids
    .filter((grid) => grid.enabled)
    .flatMap((grid) => {
      const columns = columnsOf(grid, width)
      // Where no column fits, the margins are no edges either.
      if (columns.length === 0) return []
      const sides = columns.flatMap(({ start, size }) => [start, start + size])
      return [grid.marginLeft, ...sides, width - grid.marginRight]
    })
  // The comparison is by number, as the default order is by text and would put 1000 before 340.
  return once([0, width, ...edges]).toSorted((one, other) => one - other)
}

/**
 * Rounding in the divisions can make equal sides differ by a tiny amount.
 */
const isNear = (one: number, other: number) => Math.abs(one - other) <= 0.1

export function columnSpans(grids: LayoutGrid[], width: number, mode: GridSnapMode): ColumnSpan[] {
  if (!snapsAcross(mode)) return []
  const spans: ColumnSpan[] = []
  for (const grid of grids.filter(({ enabled }) => enabled))
    for (const { start, size } of columnsOf(grid, width)) {
      const span = { left: start, right: start + size, width: size, center: start + size / 2 }
      // Both sides must agree for a span to be left out; the first one found stays.
      if (!spans.some(({ left, right }) => isNear(left, span.left) && isNear(right, span.right))) spans.push(span)
    }
  return spans
}

/**
 * On a tie the earlier span is kept; an empty list gives undefined.
 */
export const nearestSpan = (spans: ColumnSpan[], x: number): ColumnSpan | undefined =>
  spans.reduce<ColumnSpan | undefined>(
    (best, span) => (best && Math.abs(best.center - x) <= Math.abs(span.center - x) ? best : span),
    undefined,
  )

/**
 * The least width and height of a box that is fitted, and the least width of one that is resized.
 */
const smallest = 2

/** Fills the column in whose middle a box is let go, in its proportions or in its height. */
export function snapBoxToColumn(
  start: Box,
  now: Box,
  spans: ColumnSpan[],
  threshold: number,
  keepsHeight = false,
): Box {
  const middle = now.x + now.width / 2
  const span = nearestSpan(spans, middle)
  // A start without width or height has no proportions to keep. The very same box comes back when
  // nothing catches.
  if (!span || start.width <= 0 || start.height <= 0 || Math.abs(span.center - middle) > threshold) return now
  const width = Math.max(smallest, span.width)
  // Proportions come from the box as it was when the drag began: 100 × 50 in a column of 320
  // becomes 320 × 160.
  const height = keepsHeight ? now.height : (start.height * width) / Math.max(smallest, start.width)
  return { x: span.left, y: now.y, width, height: Math.max(smallest, height) }
}

const nearestEdge = (edges: number[], to: number, threshold: number) => {
  // Beginning at Infinity lets an empty list fall through to the dragged position, since no finite
  // threshold reaches it.
  const found = edges.reduce((best, edge) => (Math.abs(edge - to) < Math.abs(best - to) ? edge : best), Infinity)
  return Math.abs(found - to) <= threshold ? found : to
}

/** A side that is dragged catches on the columns; the other one stays. */
export function snapResizeToColumnEdges(
  start: Box,
  proposed: Box,
  handle: Handle,
  edges: number[],
  threshold: number,
): Box {
  if (edges.length < 2) return proposed
  // This takes in the corners 'ne' and 'se'; 'n' and 's' match neither branch and keep the
  // proposed box.
  if (handle.endsWith('e')) {
    // Edges at or beyond the opposite side are left out, so that catching cannot close the box or
    // turn it over.
    const able = edges.filter((edge) => edge >= start.x + smallest)
    const right = nearestEdge(able, proposed.x + proposed.width, threshold)
    return { ...proposed, x: start.x, width: Math.max(smallest, right - start.x) }
  }
  if (handle.endsWith('w')) {
    // The right side is fixed by the box at the start, so x and width have to change together.
    const end = start.x + start.width
    const able = edges.filter((edge) => edge <= end - smallest)
    const x = nearestEdge(able, proposed.x, threshold)
    return { ...proposed, x, width: Math.max(smallest, end - x) }
  }
  return proposed
}

const colorOf = ({ color, opacity }: LayoutGrid) => {
  // Pairs of hex digits after the '#'; a pair that cannot be read counts as 0. '#ff0000' at
  // opacity 20 gives rgba(255, 0, 0, 0.200).
  const parts = [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16) || 0)
  return `rgba(${parts.join(', ')}, ${(opacity / 100).toFixed(3)})`
}

/** Draws the grids over a photo that lies there on the screen. */
export function drawLayoutGrids(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  width: number,
  height: number,
  zoom: number,
  grids: LayoutGrid[],
): void {
  // The clip below lasts until restore(), so the two must stay paired.
  context.save()
  context.beginPath()
  context.rect(x, y, width, height)
  context.clip()
  for (const grid of grids.filter(({ enabled }) => enabled)) {
    // Width and height are already in screen pixels, so just gaps and margins are scaled. At zoom
    // 0.5 a photo of 1000 is 500 wide and a gap of 20 is 10, so a column is (500 - 20) / 3 = 160.
    const scaled = {
      ...grid,
      gutter: grid.gutter * zoom,
      marginLeft: grid.marginLeft * zoom,
      marginRight: grid.marginRight * zoom,
      marginTop: grid.marginTop * zoom,
      marginBottom: grid.marginBottom * zoom,
    }
    context.fillStyle = colorOf(grid)
    // One track over the full length makes columns or rows run right across; an empty list would
    // draw nothing.
    const whole = (size: number): Track[] => [{ start: 0, size }]
    const columns = grid.type === 'row' ? whole(width) : columnsOf(scaled, width)
    const rows = grid.type === 'column' ? whole(height) : rowsOf(scaled, height)
    for (const column of columns)
      for (const row of rows) context.fillRect(x + column.start, y + row.start, column.size, row.size)
  }
  context.restore()
}

/** The first one: three columns with even gaps. */
export const newGrid = (width: number, height: number): LayoutGrid => {
  // Two percent of the shorter side, at least 1: a photo of 1000 × 600 gets gaps of 12 and margins
  // of 24.
  const gap = Math.max(1, Math.round(Math.min(width, height) * 0.02))
  const margin = gap * 2
  return {
    enabled: true,
    type: 'column',
    columns: 3,
    rows: 3,
    gutter: gap,
    marginLeft: margin,
    marginRight: margin,
    marginTop: margin,
    marginBottom: margin,
    color: '#e0457b',
    opacity: 16,
  }
}
