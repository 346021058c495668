/*
 * Builds the fixed skeleton of the grid and places it by the geometry. `createParts` has to run
 * first, as the other two functions only change the elements it found. `layOutGrid` sets sizes and
 * offsets from the rows' and columns' starts, and `drawHeads` rewrites the letters for the columns
 * it is given. Lengths are in pixels before zoom, which is applied once, on the element around all
 * the parts.
 */
import { columnLetters, type RangeBounds } from '~/modules/sheets/model/address'
import type { Geometry } from './geometry'

/**
 * These names have to match the `data-part` values in the template. `GridParts` is derived from
 * them, so a name without an element would be null although its type says otherwise.
 */
const names = [
  'space',
  'heads',
  'frozenHeads',
  'movingHeads',
  'frozenRows',
  'frozenBody',
  'frozenSide',
  'corner',
  'body',
  'side',
  'beside',
  'marks',
  'rowMarks',
  'colMarks',
  'cornerMarks',
  'over',
] as const

/** The parts of the page into which the grid is drawn. */
export type GridParts = { scroller: HTMLElement } & { [name in (typeof names)[number]]: HTMLElement }

/** Four parts: what scrolls, what stays above it, what stays beside it, and the corner. Each has its own marks. */
const template = `
  <div data-part="space" role="presentation">
    <div data-part="heads" role="row">
      <div data-part="frozenHeads" role="presentation"></div>
      <div data-part="movingHeads" role="presentation"></div>
    </div>
    <div data-part="frozenRows" role="presentation">
      <div data-part="frozenBody" role="presentation"></div>
      <div data-part="rowMarks" role="presentation"></div>
      <div data-part="corner" role="presentation">
        <div data-part="frozenSide" role="presentation"></div>
        <div data-part="cornerMarks" role="presentation"></div>
      </div>
    </div>
    <div data-part="beside" role="presentation">
      <div data-part="side" role="presentation"></div>
      <div data-part="colMarks" role="presentation"></div>
    </div>
    <div data-part="body" role="presentation"></div>
    <div data-part="marks" role="presentation"></div>
    <div data-part="over" role="presentation"></div>
  </div>`

/** Makes the parts within the element that scrolls. */
export function createParts(root: HTMLElement): GridParts {
  // Replaces whatever was in the element, so parts from an earlier call are no longer on the page.
  root.innerHTML = template
  const parts = names.map((name) => [name, root.querySelector<HTMLElement>(`[data-part="${name}"]`)])
  return { scroller: root, ...Object.fromEntries(parts) }
}

/** Gives each part of the grid its place and size. */
export function layOutGrid(
  parts: GridParts,
  { rows: down, cols: across, headWidth, headHeight }: Geometry,
  zoom: number,
): void {
  // The entry after the last row or column holds the total: 200 rows of 24 give 4800.
  const [height, width] = [down.starts[down.count] ?? 0, across.starts[across.count] ?? 0]
  // The start of the first moving row or column is also the size of the frozen ones, and 0 when
  // none are frozen.
  const [frozenHeight, frozenWidth] = [down.starts[down.frozen] ?? 0, across.starts[across.frozen] ?? 0]
  const set = (element: HTMLElement, style: Partial<CSSStyleDeclaration>) => Object.assign(element.style, style)
  const px = (size: number) => `${size}px`
  // With headings of 52 and one frozen column of 100, the side is 152 wide and marks start at 52.
  const [sideWidth, start] = [px(headWidth + frozenWidth), px(headWidth)]
  set(parts.space, {
    width: px(width + headWidth),
    height: px(height + headHeight),
    zoom: zoom === 1 ? '' : String(zoom),
  })
  set(parts.frozenRows, { top: px(headHeight), height: px(frozenHeight) })
  set(parts.corner, { width: sideWidth, height: px(frozenHeight) })
  // Covers only the rows below the frozen ones, so its contents have to be shifted up by the
  // frozen height. With 48 frozen, a row that starts at 48 lands at its top.
  set(parts.beside, { width: sideWidth, height: px(height - frozenHeight) })
  // Places count from the first row and column everywhere.
  set(parts.side, { top: px(-frozenHeight) })
  set(parts.body, { top: px(headHeight) })
  set(parts.marks, { top: px(headHeight), insetInlineStart: start })
  set(parts.over, { top: px(headHeight) })
  set(parts.rowMarks, { insetInlineStart: start })
  set(parts.cornerMarks, { insetInlineStart: start })
  // Lies within `beside`, so it needs the same shift up as `side`, or its marks would stand too
  // low by the frozen height.
  set(parts.colMarks, { top: px(-frozenHeight), insetInlineStart: start })
}

/** The letters of the columns in view. */
export function drawHeads(
  parts: GridParts,
  { cols, headHeight, headWidth }: Geometry,
  shown: number[],
  area: RangeBounds,
): void {
  // `start` already includes the width of the row headings, in both the frozen and the moving
  // part.
  const head = (col: number, start: number) => {
    const isChosen = col >= area.startCol && col <= area.endCol
    const place = `inset-inline-start:${start}px;width:${cols.sizeOf(col)}px`
    return `<div role="columnheader" aria-colindex="${col + 1}" class="sheet-col-head${isChosen ? ' sheet-head-chosen' : ''}" style="${place}">${columnLetters(col)}</div>`
  }
  // Hidden columns have no width and get no element.
  const visible = shown.filter((col) => cols.sizeOf(col) > 0)
  parts.heads.style.height = `${headHeight}px`
  parts.frozenHeads.style.width = `${headWidth + (cols.starts[cols.frozen] ?? 0)}px`
  const [still, moving] = [visible.filter((col) => col < cols.frozen), visible.filter((col) => col >= cols.frozen)]
  // An empty head fills the place above the row headings; without headings its width is 0.
  const corner = `<div class="sheet-col-head" style="inset-inline-start:0;width:${headWidth}px"></div>`
  parts.frozenHeads.innerHTML = corner + still.map((col) => head(col, headWidth + (cols.starts[col] ?? 0))).join('')
  parts.movingHeads.innerHTML = moving.map((col) => head(col, headWidth + (cols.starts[col] ?? 0))).join('')
}
