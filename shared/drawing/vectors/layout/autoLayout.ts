/*
 * Computes where the children of an auto layout frame lie and how large a hugging frame becomes.
 * computeAutoLayout filters and orders the children, breaks them into lines, shares spare room
 * among the filling ones and then places the lines; this order matters, since each step reads
 * sizes set by the one before. Grids take their own path through placeGrid. computeHugSize uses
 * the same filter and line breaking but measures instead of placing. Rows and columns share one
 * code path by looking up field names in an axis record.
 */
import type { Box } from '~/shared/drawing/vectors/geometry'

/** How a frame places what lies in it. */
export type AutoLayout = {
  /**
   * Anything but GRID and HORIZONTAL is laid out as a column, NONE and an absent value included.
   */
  layoutMode?: 'NONE' | 'HORIZONTAL' | 'VERTICAL' | 'GRID'
  /**
   * Rounded down and at least 1. Where it is absent, five children get 3 columns, the root of 5
   * rounded up.
   */
  gridColumnCount?: number
  paddingTop?: number
  paddingRight?: number
  paddingBottom?: number
  paddingLeft?: number
  /** Between neighbours. */
  itemSpacing?: number
  /** Between lines; as between neighbours where it is absent. */
  lineSpacing?: number
  /**
   * SPACE_BETWEEN is the one value with an effect; others pack the children together.
   */
  primaryAxisDistribution?: string
  /**
   * CENTER and MAX shift the children, other values leave them at the start. In a grid this aligns
   * each child horizontally within its cell.
   */
  primaryAxisAlignItems?: string
  counterAxisAlignItems?: string
  /**
   * Only the exact value NO_WRAP keeps everything in one line.
   */
  wrap?: string
  clipContent?: boolean
  reverse?: boolean
}

export type SizeMode = 'FIXED' | 'HUG' | 'FILL'

/** What one member of a frame says of its own size there. */
export type ChildSizing = {
  sizeModeX?: SizeMode
  sizeModeY?: SizeMode
  /**
   * Weighs the share along the line, 1 where absent; across the line and in grid cells it plays no
   * part.
   */
  fillWeight?: number
  minWidth?: number
  maxWidth?: number
  minHeight?: number
  maxHeight?: number
  /** Anything but "AUTO" takes it out of the flow. */
  layoutPositioning?: string
}

type Size = { width: number; height: number }
export type LayoutChild = Size & ChildSizing & { id: string; visible?: boolean }
export type LayoutContainer = Size & { autoLayout: AutoLayout; sizeModeX?: SizeMode; sizeModeY?: SizeMode }
export type Placement = Box & { nodeId: string }
/**
 * primarySize includes the gaps between the children but no padding. Both sizes are derived from
 * the children, so they must be worked out anew through lineOf when a child changes size.
 */
export type LayoutLine = { children: LayoutChild[]; primarySize: number; crossSize: number }

/**
 * The field names for one direction. The literal types let the code index children and settings
 * with them and still be checked.
 */
const across = {
  ...({ place: 'x', size: 'width', mode: 'sizeModeX', min: 'minWidth', max: 'maxWidth' } as const),
  ...({ start: 'paddingLeft', end: 'paddingRight' } as const),
}
const down = {
  ...({ place: 'y', size: 'height', mode: 'sizeModeY', min: 'minHeight', max: 'maxHeight' } as const),
  ...({ start: 'paddingTop', end: 'paddingBottom' } as const),
}
type Axis = typeof across | typeof down

const axesOf = (isHorizontal: boolean): [primary: Axis, counter: Axis] =>
  isHorizontal ? [across, down] : [down, across]

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)
/**
 * One gap fewer than there are items, and none for an empty list instead of a negative one.
 */
const gaps = (count: number, spacing = 0) => Math.max(0, count - 1) * spacing
const paddingOf = (settings: AutoLayout, { start, end }: Axis) => (settings[start] ?? 0) + (settings[end] ?? 0)
const spaceOf = (container: LayoutContainer, axis: Axis) => container[axis.size] - paddingOf(container.autoLayout, axis)
const lineSpacingOf = ({ lineSpacing, itemSpacing = 0 }: AutoLayout) => lineSpacing ?? itemSpacing

/** Within the limits that a child has; the lower one holds where they contradict each other. */
export const withinLimits = (child: ChildSizing, size: number, isWidth: boolean): number => {
  const { min, max } = isWidth ? across : down
  // The lower limit is applied last: with min 50 and max 30 the result is 50. Without one the
  // floor is 0, so a negative size becomes 0.
  return Math.max(Math.min(size, child[max] ?? Infinity), child[min] ?? 0)
}

function lineOf(children: LayoutChild[], settings: AutoLayout, isHorizontal: boolean): LayoutLine {
  const [primary, counter] = axesOf(isHorizontal)
  return {
    children,
    primarySize: sum(children.map((child) => child[primary.size])) + gaps(children.length, settings.itemSpacing),
    crossSize: Math.max(0, ...children.map((child) => child[counter.size])),
  }
}

/** The children in lines: a new one begins where the next child has no room any more. */
export function buildLayoutLines(
  children: LayoutChild[],
  settings: AutoLayout,
  primarySpace: number,
  isHorizontal: boolean,
): LayoutLine[] {
  // One line whatever the space, so the children may run past the end of the frame.
  if (settings.wrap === 'NO_WRAP') return [lineOf(children, settings, isHorizontal)]
  const [{ size }] = axesOf(isHorizontal)
  const lines: LayoutChild[][] = []
  let extent = 0
  for (const child of children) {
    const line = lines.at(-1)
    const wanted = extent + (settings.itemSpacing ?? 0) + child[size]
    // The first child opens a line without being measured, so one larger than the space still gets
    // a line of its own. With spacing 5 and space 70, three children of 30 reach 30, then 65, then
    // 100, and the third moves to a new line.
    if (line && wanted <= primarySpace) {
      line.push(child)
      extent = wanted
    } else {
      lines.push([child])
      extent = child[size]
    }
  }
  return lines.map((line) => lineOf(line, settings, isHorizontal))
}

/** Shares out what room is left in each line among the children that fill it. */
export function distributeFillSizes(
  lines: LayoutLine[],
  settings: AutoLayout,
  primarySpace: number,
  isHorizontal: boolean,
): void {
  const [{ size, mode }] = axesOf(isHorizontal)
  for (const line of lines) {
    const filling = line.children.filter((child) => child[mode] === 'FILL')
    if (!filling.length) continue
    const fixed = sum(line.children.map((child) => (child[mode] === 'FILL' ? 0 : child[size])))
    // Space 200, a fixed child of 60 and two filling ones with gaps of 10 leave 200 - 60 - 20 =
    // 120; weights 1 and 2 make that 40 and 80. Fixed children that overflow leave 0.
    const free = Math.max(0, primarySpace - fixed - gaps(line.children.length, settings.itemSpacing))
    const weight = sum(filling.map(({ fillWeight = 1 }) => fillWeight))
    const children = line.children.map((child) => {
      if (child[mode] !== 'FILL') return child
      // The fallback to 1 avoids 0 / 0 when all weights are zero; the shares are then 0.
      const share = (free * (child.fillWeight ?? 1)) / (weight || 1)
      // A copy, so the caller's child keeps its size. What a limit cuts off or adds is not settled
      // with the other children.
      return { ...child, [size]: withinLimits(child, share, isHorizontal) }
    })
    // The line is updated in place because the function returns nothing and its caller goes on
    // with the same array. The new primarySize is what placeLine takes its free room from.
    Object.assign(line, lineOf(children, settings, isHorizontal))
  }
}

/**
 * The part of the spare room that goes before an item; STRETCH and unknown values give 0.
 */
const shareBefore = (alignment: string | undefined) => (alignment === 'CENTER' ? 0.5 : alignment === 'MAX' ? 1 : 0)

type Room = { start: number; size: number }

/** A child across its line: as large as that where it is stretched or fills it, else aligned in it. */
function placeAcross(child: LayoutChild, axis: Axis, alignment: string | undefined, { start, size }: Room): Room {
  const isFilling = alignment === 'STRETCH' || child[axis.mode] === 'FILL'
  // A limit can keep a filling child smaller than its room; the alignment then still places it.
  const own = isFilling ? withinLimits(child, Math.max(0, size), axis === across) : child[axis.size]
  // The difference may be negative: a centred child of 60 in a room of 40 starts 10 early and
  // sticks out equally on both sides.
  return { start: start + (size - own) * shareBefore(alignment), size: own }
}

const placement = (nodeId: string, wide: Room, high: Room): Placement => ({
  nodeId,
  x: wide.start,
  y: high.start,
  width: wide.size,
  height: high.size,
})

function placeLine(
  line: LayoutLine,
  settings: AutoLayout,
  primarySpace: number,
  isHorizontal: boolean,
  room: Room,
): Placement[] {
  const [primary, counter] = axesOf(isHorizontal)
  const free = Math.max(0, primarySpace - line.primarySize)
  // A single child has no gap to widen and would cause a division by zero, so it follows the
  // alignment instead.
  const isSpread = settings.primaryAxisDistribution === 'SPACE_BETWEEN' && line.children.length > 1
  // With 60 free and four children, each of the three gaps grows by 20.
  const spacing = (settings.itemSpacing ?? 0) + (isSpread ? free / (line.children.length - 1) : 0)
  let start = (settings[primary.start] ?? 0) + (isSpread ? 0 : free * shareBefore(settings.primaryAxisAlignItems))
  return line.children.map((child) => {
    // Take the position before start moves on to the next child.
    const along = { start, size: child[primary.size] }
    const aside = placeAcross(child, counter, settings.counterAxisAlignItems, room)
    start += along.size + spacing
    return isHorizontal ? placement(child.id, along, aside) : placement(child.id, aside, along)
  })
}

export function placeLayoutLines(
  lines: LayoutLine[],
  settings: AutoLayout,
  primarySpace: number,
  counterSpace: number,
  isHorizontal: boolean,
): Placement[] {
  const [, counter] = axesOf(isHorizontal)
  const spacing = lineSpacingOf(settings)
  const total = sum(lines.map(({ crossSize }) => crossSize)) + gaps(lines.length, spacing)
  const first = settings[counter.start] ?? 0
  const [only] = lines
  // A lone line gets the whole counter space, so its children can stretch or align across the full
  // frame rather than just the height of the line.
  if (only && lines.length === 1)
    return placeLine(only, settings, primarySpace, isHorizontal, { start: first, size: counterSpace })
  // Several lines move as one block: lines of 20 and 30 with spacing 10 take 60 of 100, so centred
  // they start at 20 and 50 past the padding. Each child then aligns within its own line.
  let start = first + Math.max(0, counterSpace - total) * shareBefore(settings.counterAxisAlignItems)
  return lines.flatMap((line) => {
    const room = { start, size: line.crossSize }
    start += line.crossSize + spacing
    return placeLine(line, settings, primarySpace, isHorizontal, room)
  })
}

/** As many columns as rows where nobody chose a number. */
function rowsOf(children: LayoutChild[], { gridColumnCount }: AutoLayout): LayoutChild[][] {
  const columns = Math.max(1, Math.floor(gridColumnCount ?? Math.ceil(Math.sqrt(children.length))))
  const rows: LayoutChild[][] = []
  for (let at = 0; at < children.length; at += columns) rows.push(children.slice(at, at + columns))
  return rows
}

/**
 * A chosen number holds even if the first row is shorter, so two children in three columns leave
 * one empty. Without it, the first row has the length that rowsOf chose.
 */
const columnsOf = (rows: LayoutChild[][], { gridColumnCount }: AutoLayout) =>
  Math.max(1, Math.floor(gridColumnCount ?? rows[0]?.length ?? 1))
const rowHeight = (row: LayoutChild[]) => Math.max(0, ...row.map(({ height }) => height))

/** Columns of the same width; each row is as high as its highest child. */
function placeGrid(children: LayoutChild[], container: LayoutContainer): Placement[] {
  const { autoLayout: settings } = container
  const { itemSpacing = 0, paddingLeft = 0, paddingTop = 0 } = settings
  const rows = rowsOf(children, settings)
  const columns = columnsOf(rows, settings)
  // Gaps wider than the space give columns of 0 rather than a negative width.
  const size = Math.max(0, (spaceOf(container, across) - gaps(columns, itemSpacing)) / columns)
  let top = paddingTop
  return rows.flatMap((row) => {
    const high = { start: top, size: rowHeight(row) }
    top += high.size + lineSpacingOf(settings)
    return row.map((child, column) => {
      const wide = { start: paddingLeft + column * (size + itemSpacing), size }
      return placement(
        child.id,
        placeAcross(child, across, settings.primaryAxisAlignItems, wide),
        placeAcross(child, down, settings.counterAxisAlignItems, high),
      )
    })
  })
}

/** What the layout places, in its order. */
function inFlow(children: LayoutChild[], { reverse }: AutoLayout): LayoutChild[] {
  const kept = children.filter(
    ({ visible = true, layoutPositioning = 'AUTO' }) => visible && layoutPositioning === 'AUTO',
  )
  // Turned round before lines are formed, so the last child opens the first line or row.
  return reverse ? kept.toReversed() : kept
}

/** Where the children of a container come to lie, and how large they are there. */
export function computeAutoLayout(container: LayoutContainer, children: LayoutChild[]): Placement[] {
  const { autoLayout: settings } = container
  const placed = inFlow(children, settings)
  if (!placed.length) return []
  if (settings.layoutMode === 'GRID') return placeGrid(placed, container)
  const isHorizontal = settings.layoutMode === 'HORIZONTAL'
  const [primary, counter] = axesOf(isHorizontal)
  const primarySpace = spaceOf(container, primary)
  // Filling children are measured here with the size they came with; their share is known only
  // once the lines stand.
  const lines = buildLayoutLines(placed, settings, primarySpace, isHorizontal)
  distributeFillSizes(lines, settings, primarySpace, isHorizontal)
  return placeLayoutLines(lines, settings, primarySpace, spaceOf(container, counter), isHorizontal)
}

function gridSize(children: LayoutChild[], settings: AutoLayout): Size {
  const rows = rowsOf(children, settings)
  const columns = columnsOf(rows, settings)
  // Every column must be as wide as the widest child: widths 10, 30 and 20 in two columns with
  // spacing 5 need 2 * 30 + 5 = 65.
  const widest = Math.max(0, ...children.map(({ width }) => width))
  return {
    width: columns * widest + gaps(columns, settings.itemSpacing),
    height: sum(rows.map(rowHeight)) + gaps(rows.length, lineSpacingOf(settings)),
  }
}

/** How large a container is that hugs its children; a side that does not hug stays as it is. */
export function computeHugSize(container: LayoutContainer, children: LayoutChild[]): Size {
  const { autoLayout: settings, width, height, sizeModeX, sizeModeY } = container
  const hugs = { width: sizeModeX === 'HUG', height: sizeModeY === 'HUG' }
  const placed = inFlow(children, settings)
  // A frame with nothing in its flow keeps its size even if it hugs.
  if (!placed.length || (!hugs.width && !hugs.height)) return { width, height }
  const isHorizontal = settings.layoutMode === 'HORIZONTAL'
  const [primary, counter] = axesOf(isHorizontal)
  let size: Size
  if (settings.layoutMode === 'GRID') size = gridSize(placed, settings)
  else {
    // A child that fills the width gets what the others need.
    const isFilling = (child: LayoutChild) => child[counter.mode] === 'FILL'
    // Where all children fill, nothing else would set the width, so their own sizes count.
    // Otherwise a filling child counts with its lower limit, or 0.
    const sized = placed.every(isFilling)
      ? placed
      : placed.map((child) => (isFilling(child) ? { ...child, [counter.size]: child[counter.min] ?? 0 } : child))
    // A side that hugs has no end to break at, so infinite space keeps all in one line.
    const lines = buildLayoutLines(
      sized,
      settings,
      hugs[primary.size] ? Infinity : spaceOf(container, primary),
      isHorizontal,
    )
    const long = Math.max(...lines.map(({ primarySize }) => primarySize))
    const wide = sum(lines.map(({ crossSize }) => crossSize)) + gaps(lines.length, lineSpacingOf(settings))
    size = isHorizontal ? { width: long, height: wide } : { width: wide, height: long }
  }
  // Padding is added on hugging sides only; a size that stays already includes it.
  return {
    width: hugs.width ? size.width + paddingOf(settings, across) : width,
    height: hugs.height ? size.height + paddingOf(settings, down) : height,
  }
}
