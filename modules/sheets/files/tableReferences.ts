/*
 * Rewrites table references in a formula as plain cell ranges. createTableReader gathers the
 * tables of the workbook once, by display name in lower case, and gives back a function that
 * replaces them in one formula at a time. Rows and columns count from 0 inside and from 1 in what
 * is written. Where a table, column or word is unknown, the reference stays as it was.
 */
import type { Workbook } from 'hucre/xlsx'
import { sheetPrefix } from '~/modules/sheets/formulas/references'
import { boundsOf, columnLetters, parseCellKey, type RangeBounds } from '~/modules/sheets/model/address'

type Table = { sheet: string; area: RangeBounds; columns: string[]; hasTotals: boolean }

function tablesOf({ sheets }: Pick<Workbook, 'sheets'>): Map<string, Table> {
  const found = new Map<string, Table>()
  for (const { name: sheet, tables = [] } of sheets)
    for (const { name, displayName = name, range = '', columns, showTotalRow = false } of tables) {
      const [start, end] = range.split(':').map(parseCellKey)
      if (!start || !end) continue
      const names = columns.map((column) => column.name.toLowerCase())
      found.set(displayName.toLowerCase(), {
        sheet,
        area: boundsOf({ start, end }),
        columns: names,
        hasTotals: showTotalRow,
      })
    }
  return found
}

/** Texts stay; of all else a name with what stands in brackets behind it. */
const named = /"[^"]*"|([\p{L}_\\][\p{L}\p{N}_.\\]*)\[((?:[^[\]]|\[(?:'.|[^\]'])*\])*)\]/gu

/** "Orders[Price]" and "Orders[[#This Row],[Price]]" as cells, for sheets that know no tables. What is none of them stays. */
export function createTableReader(workbook: Pick<Workbook, 'sheets'>) {
  const tables = tablesOf(workbook)

  function cellsOf({ sheet, area, columns, hasTotals }: Table, inner: string, home: string, row: number) {
    // Several parts have brackets of their own, a single one has none. Empty brackets give no
    // parts, which means all columns of the body.
    const parts = inner.startsWith('[')
      ? Array.from(inner.matchAll(/\[((?:'.|[^\]'])*)\]/g), ([, part = '']) => part)
      : [inner.trim()].filter(Boolean)
    const words = parts.filter((part) => part.startsWith('#')).map((part) => part.toLowerCase())
    const chosen = parts
      .filter((part) => !part.startsWith('#'))
      .map((part) => columns.indexOf(part.replaceAll(/'(.)/g, '$1').toLowerCase()))
    if (chosen.includes(-1) || chosen.length > 2) return undefined
    // One column is both first and last, two are the ends of a span, and none means the full
    // width.
    const [first, last] = [chosen[0] ?? 0, chosen.at(-1) ?? columns.length - 1]
    // Without headings and totals: a table in A1:C10 with totals has rows 0 to 9, so its body is 1
    // to 8, written as 2 to 9.
    const body = { from: area.startRow + 1, to: area.endRow - Number(hasTotals) }
    const places: { [word: string]: typeof body } = {
      '#all': { from: area.startRow, to: area.endRow },
      '#data': body,
      '#headers': { from: area.startRow, to: area.startRow },
      '#totals': { from: area.endRow, to: area.endRow },
      '#this row': { from: row, to: row },
    }
    const lines = (words.length > 0 ? words : ['#data']).map((word) => places[word])
    if (lines.some((line) => !line)) return undefined
    const from = Math.min(...lines.map((line) => line?.from ?? 0))
    const to = Math.max(...lines.map((line) => line?.to ?? 0))
    // A reference to the formula's own row has no dollar signs, so it can move along with the
    // formula; the others are fixed.
    const fixed = words[0] === '#this row' ? '' : '$'
    const cell = (col: number, line: number) => `${fixed}${columnLetters(area.startCol + col)}${fixed}${line + 1}`
    const cells = first === last && from === to ? cell(first, from) : `${cell(first, from)}:${cell(last, to)}`
    return sheet === home ? cells : `${sheetPrefix(sheet)}${cells}`
  }

  return (formula: string, home: string, row: number): string =>
    tables.size === 0 || !formula.includes('[')
      ? formula
      : formula.replace(named, (whole, name: string | undefined, inner: string) => {
          const table = name && tables.get(name.toLowerCase())
          return (table && cellsOf(table, inner, home, row)) || whole
        })
}
