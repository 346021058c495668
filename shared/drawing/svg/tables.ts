/*
 * Recognises a table in loose elements and fills its cells. tableOf finds the column and row lines
 * from what is drawn or from the gaps between words, sorts the texts into cells by their middle,
 * and then lets placeImagesInTableCells and absorbRowBackgrounds work on the table it built. Those
 * two write into the cells they are given and return the ids of what they used up, so that the
 * caller can remove it. Lines are lists of coordinates with one more entry than there are cells,
 * while the finished table stores percentages.
 */
import type { CanvasElement, TableCell, TableConfig } from '~/shared/drawing/page/element'
import { type Box, unionOf } from '~/shared/drawing/vectors/geometry'
import { round } from './placeBox'

/** The starts of the rows or columns of a table, with its end. */
const edgesOf = (start: number, length: number, shares: number[]) =>
  shares.reduce((edges, share) => [...edges, (edges.at(-1) ?? start) + (length * share) / 100], [start])

/**
 * Both exported helpers pass over elements that lack cells, column widths or row heights, so they
 * can be given any mix of elements.
 */
type Table = CanvasElement & { tableConfig: TableConfig & { columnWidths: number[]; rowHeights: number[] } }

const isTable = (element: CanvasElement): element is Table =>
  Array.isArray(element.tableConfig?.cells) &&
  !!element.tableConfig.columnWidths?.length &&
  !!element.tableConfig.rowHeights?.length

/** Puts pictures into the cells in which they lie, and tells which found one. Room is left for one picture a cell. */
export function placeImagesInTableCells(pictures: CanvasElement[], tables: CanvasElement[]): Set<string> {
  // A picture may stick out of its cell by this much: with a column starting at 50, one that
  // starts at 48 still fits.
  const slack = 2
  const placed = new Set<string>()
  for (const table of tables.filter(isTable)) {
    const { x = 0, y = 0, width = 0, height = 0, tableConfig } = table
    const columns = edgesOf(x, width, tableConfig.columnWidths)
    const rows = edgesOf(y, height, tableConfig.rowHeights)
    for (const { id, x: left = 0, y: top = 0, width: wide = 0, height: high = 0, ...picture } of pictures) {
      // A picture goes into one table at most, the first that has room, and one without an area
      // goes nowhere.
      if (placed.has(id) || !(wide > 0 && high > 0)) continue
      const isWithin = (edges: number[], at: number, start: number, length: number) =>
        start >= (edges[at] ?? 0) - slack && start + length <= (edges[at + 1] ?? 0) + slack
      // The picture has to fit its cell in both directions. A cell that already has a picture is
      // passed over, so a second one stays an element of its own.
      const cell = tableConfig.cells
        .flatMap((cells, row) =>
          cells.filter((_, column) => isWithin(rows, row, top, high) && isWithin(columns, column, left, wide)),
        )
        .find((found) => found && !found.imageSrc && !found.imageStorageKey)
      if (!cell) continue
      // Changes the cell of the given table in place. An alignment that is already set stays;
      // tableOf sets one in each cell beforehand, so top is for cells that have none.
      Object.assign(cell, {
        imageSrc: picture.imageSrc,
        imageWidth: wide,
        imageHeight: high,
        imagePosition: 'above',
        imageObjectFit: 'contain',
        verticalAlign: cell.verticalAlign ?? 'top',
        // Alone in its cell it lies in the middle, as the columns run between the things in them.
        ...(!cell.text && { textAlign: 'center' }),
      } satisfies TableCell)
      placed.add(id)
    }
  }
  return placed
}

/** Makes the colours of rows of what was drawn behind them, and tells which rectangles are no longer needed. */
export function absorbRowBackgrounds(rectangles: CanvasElement[], tables: CanvasElement[]): Set<string> {
  const absorbed = new Set<string>()
  for (const table of tables.filter(isTable)) {
    const { x = 0, y = 0, width = 0, height = 0, tableConfig } = table
    const rows = edgesOf(y, height, tableConfig.rowHeights)
    for (const rectangle of rectangles) {
      const {
        id,
        fill,
        opacity = 1,
        fillOpacity = 100,
        x: left = 0,
        y: top = 0,
        width: wide = 0,
        height: high = 0,
      } = rectangle
      // A gradient cannot become the colour of a cell this way, and a translucent ground would
      // look different once it no longer lies over what is behind it.
      const isOpaque = typeof fill === 'string' && fill.startsWith('#') && opacity >= 1 && fillOpacity >= 100
      // Up to 5 percent may be missing at either side: in a table from 0 to 200 the ground has to
      // start by 10 and reach 190.
      const spans = wide > 0 && high > 0 && left <= x + width * 0.05 && left + wide >= x + width * 0.95
      if (absorbed.has(id) || !isOpaque || !spans || !(width > 0 && height > 0)) continue
      // How much of each row the rectangle covers; 0 where they do not meet.
      const overlaps = tableConfig.cells.map((_, row) =>
        Math.max(0, Math.min(top + high, rows[row + 1] ?? 0) - Math.max(top, rows[row] ?? 0)),
      )
      const most = Math.max(...overlaps)
      const row = overlaps.indexOf(most)
      const rowHeight = (rows[row + 1] ?? 0) - (rows[row] ?? 0)
      const free = tableConfig.cells[row]?.filter((cell) => !cell.backgroundColor) ?? []
      // With rows of 50 the rectangle must cover at least 35 of one and be no higher than 70, as a
      // higher one belongs to several rows. If each cell of the row has its colour already, the
      // rectangle would add nothing and stays.
      if (most < rowHeight * 0.7 || high > rowHeight * 1.4 || !free.length) continue
      // Colours that are set are kept, so of two grounds behind one row the first in the list
      // wins.
      for (const cell of free) cell.backgroundColor = fill
      absorbed.add(id)
    }
  }
  return absorbed
}

/**
 * Lets the same code find columns and rows: one side is the direction in which the lines follow
 * each other, the other the direction in which they run.
 */
type Side = { start: 'x' | 'y'; length: 'width' | 'height' }
const across: Side = { start: 'x', length: 'width' }
const down: Side = { start: 'y', length: 'height' }

/** Where something is drawn along most of the table, in order. */
function drawnEdges(shapes: Box[], table: Box, along: Side, over: Side): number[] {
  const lengths: { at: number; length: number }[] = []
  for (const shape of shapes) {
    const thickness = shape[along.length]
    // Something thinner than 4 is itself a line and counts at its middle. Anything thicker is an
    // area, and both its edges may be lines of the table.
    const places =
      thickness < 4 ? [shape[along.start] + thickness / 2] : [shape[along.start], shape[along.start] + thickness]
    for (const at of places) {
      // Pieces at nearly the same place add up, so lines drawn cell by cell are found too: four
      // boxes 50 wide with their tops at 30 make 200, where a table 200 wide asks for more than
      // 140.
      const near = lengths.find((edge) => Math.abs(edge.at - at) < 3)
      if (near) near.length += shape[over.length]
      else lengths.push({ at, length: shape[over.length] })
    }
  }
  // Edges within 3 of the border are left out, because linesOf adds the outer edges itself and
  // would otherwise get a sliver of a row or column.
  const [start, end] = [table[along.start], table[along.start] + table[along.length]]
  return lengths
    .filter(({ at, length }) => length > table[over.length] * 0.7 && at > start + 3 && at < end - 3)
    .map(({ at }) => at)
    .toSorted((one, other) => one - other)
}

type Gap = { start: number; end: number }

/** The gaps between things, seen along one side of the table. */
function gapsBetween(things: Box[], along: Side): Gap[] {
  const gaps: Gap[] = []
  // Not a number, so that the comparison below fails for the first thing and no gap opens before
  // it.
  let end = Number.NaN
  for (const thing of things.toSorted((one, other) => one[along.start] - other[along.start])) {
    const start = thing[along.start]
    if (start > end) gaps.push({ start: end, end: start })
    // The furthest end so far, since a long thing may reach past later ones. Things from 10 to 40
    // and 110 to 140 leave the gap 40 to 110; one more from 10 to 120 would close it.
    end = Number.isNaN(end) ? start + thing[along.length] : Math.max(end, start + thing[along.length])
  }
  return gaps
}

const middleOf = ({ start, end }: Gap) => (start + end) / 2

/**
 * Words lie as far from the line before them as those of the first column from the edge of the table; what ends at a line
 * lies so far before it.
 */
const besideWords =
  (texts: CanvasElement[], boxOf: (element: CanvasElement) => Box, padding: number) =>
  (gap: Gap): number => {
    // Never more than half the gap, or the line would lie nearer to the words on its other side.
    const room = Math.min(padding, (gap.end - gap.start) / 2)
    const has = (textAlign: string, at: number, share: number) =>
      texts.some((text) => {
        const { x, width } = boxOf(text)
        return text.textAlign === textAlign && Math.abs(x + width * share - at) < 1.5
      })
    // For a gap from 40 to 150 and a padding of 10, words that end at 40 on the right put the line
    // at 50, and words that start at 150 on the left put it at 140. With neither it lies in the
    // middle, at 95.
    if (has('right', gap.start, 1)) return gap.start + room
    return has('left', gap.end, 0) ? gap.end - room : middleOf(gap)
  }

function linesOf(things: Box[], shapes: Box[], table: Box, along: Side, over: Side, lineIn = middleOf): number[] {
  const [drawn, gaps] = [drawnEdges(shapes, table, along, over), gapsBetween(things, along).map(lineIn)]
  // Drawn lines are more exact than gaps, but a single one may just underline the head. It is
  // trusted if the gaps show no more than one line, and otherwise the gaps decide.
  const lines = drawn.length > 1 || drawn.length >= gaps.length ? drawn : gaps
  return [table[along.start], ...lines, table[along.start] + table[along.length]]
}

/**
 * The way back from lines to percentages: 0, 140 and 200 over a length of 200 give 70 and 30.
 */
const sharesOf = (edges: number[], length: number) =>
  edges.slice(1).map((edge, index) => round(((edge - (edges[index] ?? 0)) / length) * 100))

const cellAt = (edges: number[], at: number) =>
  Math.max(
    0,
    Math.min(
      edges.length - 2,
      edges.findLastIndex((edge) => edge <= at),
    ),
  )

const areaShare = (inner: Box, outer: Box) => (inner.width * inner.height) / (outer.width * outer.height || 1)

/**
 * Three layers in drawing order. The table has no id yet, which is for the caller to give, and the
 * height of the box may differ from that of the parts.
 */
export type FoundTable = { below: CanvasElement[]; table: Omit<CanvasElement, 'id'>; above: CanvasElement[]; box: Box }

/** The table that parts of a drawing make up; nothing where they have no rows and columns. */
export function tableOf(found: CanvasElement[], boxOf: (element: CanvasElement) => Box): FoundTable | undefined {
  // Members count from their group, so their place in the drawing has to be read before the parent
  // is dropped.
  const parts = found
    .filter(({ type }) => type !== 'group')
    .map((part): CanvasElement => ({ ...part, parentId: undefined, x: boxOf(part).x, y: boxOf(part).y }))
  const box = unionOf(parts.map(boxOf))
  const texts = parts.filter(({ type }) => type === 'text')
  // Four texts are the least for two rows of two. With a mask or something turned among the parts,
  // the drawing is left as it is.
  if (!box || texts.length < 4 || found.some(({ mask }) => mask) || parts.some(({ rotation }) => rotation))
    return undefined
  const pictures = parts.filter(({ type }) => type === 'image')
  // Thin parts count whatever their type, since a line may be drawn as a path as well as a
  // rectangle.
  const shapes = parts.filter(
    (part) => part.type === 'rectangle' || Math.min(boxOf(part).width, boxOf(part).height) < 4,
  )
  const things = [...texts, ...pictures].map(boxOf)
  // The distance of the leftmost word or picture from the edge of the table serves as the padding
  // for the other columns.
  const edge = Math.min(...things.map(({ x }) => x)) - box.x
  const columns = linesOf(things, shapes.map(boxOf), box, across, down, besideWords(texts, boxOf, edge))
  const rows = linesOf(things, shapes.map(boxOf), box, down, across)
  // Below the last row nothing may be drawn: then it is as high as the one before.
  const [before = 0, last = 0, bottom = 0] = rows.slice(-3)
  // With lines at 30 and 60 and the drawing ending at 80, the last row gets 30 like the one before
  // and ends at 90. It never grows beyond twice what is there: an end at 65 gives 70.
  const height = Math.max(bottom, last + Math.min(last - before, (bottom - last) * 2)) - box.y
  rows[rows.length - 1] = box.y + height
  // Three lines enclose two cells, so a single row or column is not taken for a table.
  if (columns.length < 3 || rows.length < 3) return undefined

  // A new object for each cell, as they are written to one by one below.
  const cells = rows.slice(1).map(() => columns.slice(1).map((): TableCell => ({ verticalAlign: 'middle' })))
  // The last text sets the look of the whole table, and cells note just where they differ from it.
  // The last is more likely from the body than the first, which is often a head.
  const {
    text: _,
    richText: __,
    content: ___,
    fontSize,
    lineHeight,
    ...look
  } = texts.at(-1) ?? { id: '', type: 'text' }
  // From top to bottom, so that several lines in one cell are joined in reading order.
  for (const text of texts.toSorted((one, other) => boxOf(one).y - boxOf(other).y)) {
    const { x, y, width, height } = boxOf(text)
    // The middle of the text decides, so words that stick out over a line still land in the right
    // cell.
    const cell = cells[cellAt(rows, y + height / 2)]?.[cellAt(columns, x + width / 2)]
    if (!cell) continue
    cell.text = cell.text ? `${cell.text}\n${text.text}` : text.text
    if (typeof text.fill === 'string' && text.fill !== look.fill) cell.textColor = text.fill
    if (text.fontWeight !== look.fontWeight) cell.fontWeight = String(text.fontWeight)
    if (text.textAlign !== look.textAlign) cell.textAlign = text.textAlign
  }
  const isLine = (shape: CanvasElement) => Math.min(boxOf(shape).width, boxOf(shape).height) < 4
  const lines = shapes.filter(isLine)
  // Lines in both directions make a grid, which the border of the table replaces. Lines in one
  // direction do not, and stay as elements above the table.
  const isGrid = lines.some((line) => boxOf(line).width < 4) && lines.some((line) => boxOf(line).height < 4)
  // A box of less than half the table is the outline of a cell, not the frame around everything.
  const outlined = shapes.find((shape) => !isLine(shape) && shape.stroke && areaShare(boxOf(shape), box) < 0.5)
  const border = outlined ?? (isGrid ? lines[0] : undefined)
  const borderColor = border?.stroke ?? border?.fill
  const first = texts.find((text) => text.textAlign === 'left')
  // The added 1 keeps words that start a fraction before a column line in that column, where the
  // distance would otherwise be measured from the line before.
  const padding = first ? boxOf(first).x - (columns[cellAt(columns, boxOf(first).x + 1)] ?? 0) : 0
  // The padding is capped so that narrow columns keep room for their words: with 200 divided by
  // three lines and then by 4, it is at most about 16.7. A border is at least 1 wide.
  const tableConfig: TableConfig = {
    cells,
    columnWidths: sharesOf(columns, box.width),
    rowHeights: sharesOf(rows, height),
    cellPaddingBlock: 0,
    cellPadding: round(Math.max(0, Math.min(padding, box.width / columns.length / 4))),
    borderWidth: border ? Math.max(1, Math.round(border.strokeWidth ?? 1)) : 0,
    borderColor: typeof borderColor === 'string' ? borderColor : undefined,
  }
  // The look goes first because it still holds the place and size of the text it came from, which
  // the values after it replace.
  const table: CanvasElement = {
    ...look,
    id: '',
    type: 'table',
    name: undefined,
    x: round(box.x),
    y: round(box.y),
    width: round(box.width),
    height: round(height),
    fontSize,
    lineHeight,
    textResize: undefined,
    tableConfig,
  }
  const grounds = shapes.filter((shape) => !isLine(shape))
  const gone = new Set([...texts, ...(isGrid ? lines : [])].map(({ id }) => id))
  // Texts are gone in any case, as they are in the cells now. Pictures and grounds go when they
  // found a place.
  for (const id of [...placeImagesInTableCells(pictures, [table]), ...absorbRowBackgrounds(grounds, [table])])
    gone.add(id)
  // Whole rows are settled, so what is left may be the ground of a single cell. It sets the colour
  // even where a row gave one, so the cell's own ground wins.
  for (const ground of grounds.filter(({ id }) => !gone.has(id))) {
    const { x, y, width, height } = boxOf(ground)
    const [row, column] = [cellAt(rows, y + height / 2), cellAt(columns, x + width / 2)]
    const [left = 0, right = 0] = columns.slice(column)
    const [top = 0, bottom = 0] = rows.slice(row)
    const share = areaShare({ x, y, width, height }, { x: left, y: top, width: right - left, height: bottom - top })
    const cell = cells[row]?.[column]
    // Measured by area: for a cell of 50 by 50 the ground must have between 1750 and 3000.
    // Anything else is decoration and stays an element.
    if (!cell || share < 0.7 || share > 1.2 || typeof ground.fill !== 'string') continue
    if (ground.fill !== 'transparent') cell.backgroundColor = ground.fill
    gone.add(ground.id)
  }
  const left = parts.filter(({ id }) => !gone.has(id))
  // Rectangles that were not used up lie behind the words and have to stay below the table; lines,
  // pictures and other shapes go above it.
  return {
    below: left.filter((part) => part.type === 'rectangle' && !isLine(part)),
    table,
    above: left.filter((part) => part.type !== 'rectangle' || isLine(part)),
    box: { ...box, height },
  }
}
