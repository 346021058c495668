/*
 * Reads a table's rows, cells and sizes in pixels from computed styles and measured boxes, so the
 * table must be laid out on the page. The words of each cell go through readParagraphs.
 */
import { plainInk } from '~/modules/exchange/services/drawn/inks'
import type { Plain } from '~/modules/exchange/services/drawn/surface'
import { type Paragraph, readParagraphs } from './readParagraphs'

type Edge = Plain & { width: number }

export type TableCell = {
  paragraphs: Paragraph[]
  ground: Plain
  /** Clockwise from the top, as are the distances of its words from there. */
  edges: Edge[]
  padding: number[]
  place: 'top' | 'middle' | 'bottom'
}

export type TableRow = { height: number; cells: TableCell[] }

/**
 * Edges and padding both follow this order, and addTable relies on it when it takes them apart.
 */
const sides = ['Top', 'Right', 'Bottom', 'Left'] as const

function readCell(cell: HTMLTableCellElement): TableCell {
  const style = getComputedStyle(cell)
  // Values other than top and bottom, such as baseline, become middle.
  const { verticalAlign: place } = style
  return {
    paragraphs: readParagraphs(cell),
    ground: plainInk(style.backgroundColor),
    edges: sides.map((side) => {
      // An undrawn edge gets width 0, which addTable writes as no border.
      const isDrawn = style[`border${side}Style`] !== 'none'
      const width = isDrawn ? Number.parseFloat(style[`border${side}Width`]) || 0 : 0
      return { ...plainInk(style[`border${side}Color`]), width }
    }),
    padding: sides.map((side) => Number.parseFloat(style[`padding${side}`]) || 0),
    place: place === 'top' || place === 'bottom' ? place : 'middle',
  }
}

/** A table as it stands on the page; undefined for one with pictures. */
export function readTable(table: HTMLTableElement): { rows: TableRow[]; widths: number[] } | undefined {
  // Without a first row there are no widths to read, as the columns are measured on its cells.
  const [first] = table.rows
  if (!first || table.querySelector('img')) return undefined
  return {
    rows: Array.from(table.rows, (row) => ({
      height: row.getBoundingClientRect().height,
      cells: Array.from(row.cells, readCell),
    })),
    widths: Array.from(first.cells, (cell) => cell.getBoundingClientRect().width),
  }
}
