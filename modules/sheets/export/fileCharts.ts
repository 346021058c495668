/*
 * Describes a sheet's charts and its colour rules in the form that the xlsx writer takes. Both go
 * on pointing at cells, so their ranges must move by the same shift as the cells themselves, which
 * fileSheet hands in. Charts also need the open sheet, whose geometry turns their pixels into rows
 * and columns.
 */
import type { SheetChart as FileChart, WriteSheet } from 'hucre/xlsx'
import { hasHeading } from '~/modules/sheets/charts/chartData'
import { chartPalette } from '~/modules/sheets/charts/renderChartSvg'
import { geometryOf, ROW_HEADER_WIDTH } from '~/modules/sheets/grid/geometry'
import { boundsOf, cellKey, columnLetters, MAX_COLS, MAX_ROWS, rangeOf } from '~/modules/sheets/model/address'
import type { OpenSheet } from '~/modules/sheets/model/openSheet'
import { cellIn } from '~/modules/sheets/model/packedCells'
import type { ConditionalFormat, Sheet, SheetChart } from '~/modules/sheets/model/sheet'
import type { Shift } from './exportedFormulas'
import { fileStyle } from './fileStyle'
import { writtenValue } from './sheetRows'

const kinds = { column: 'column', bar: 'bar', line: 'line', area: 'area', donut: 'doughnut' } as const

/** Charts that other programs draw anew from the same cells. */
export function fileCharts(sheet: Sheet, open: OpenSheet, name: string, { down, across }: Shift): FileChart[] {
  // Measured over the largest grid, not over the used cells, as a chart may lie beyond them.
  const { rows, cols } = geometryOf(open, { rows: MAX_ROWS, cols: MAX_COLS })
  // Here from and to count from zero: rows 1 to 2 of column 1 without a shift give $B$2:$B$3 after
  // the sheet name.
  const column = (col: number, from: number, to: number) => {
    const letters = columnLetters(col + across)
    return `'${name.replaceAll("'", "''")}'!$${letters}$${from + down + 1}:$${letters}$${to + down + 1}`
  }
  return (sheet.charts ?? []).map((chart: SheetChart): FileChart => {
    const { startRow, endRow, startCol, endCol } = boundsOf(rangeOf(chart.range))
    const isNamed = hasHeading({ [cellKey(startRow, startCol)]: cellIn(sheet, startRow, startCol) }, chart.range)
    // A range of one column gives both the labels and the values; in a wider one the second column
    // holds the values.
    const valueCol = endCol > startCol ? startCol + 1 : startCol
    // With a heading the data starts one row lower, or else the heading would be drawn as a point.
    const first = startRow + Number(isNamed)
    // The x of a chart includes the band of row numbers, which the columns do not, so it is taken
    // off. A chart that begins over the band goes to the first column.
    const place = (x: number, y: number) => ({
      row: rows.at(y) + down,
      col: cols.at(Math.max(0, x - ROW_HEADER_WIDTH)) + across,
    })
    const series = isNamed && cellIn(sheet, startRow, valueCol)
    // Colours are written without their #, and a donut gets none, as one colour would not tell its
    // parts apart.
    return {
      type: kinds[chart.kind],
      ...(chart.title ? { title: chart.title } : { showTitle: false }),
      series: [
        {
          ...(series && series.value !== null && { name: writtenValue(series) }),
          categories: column(startCol, first, endRow),
          values: column(valueCol, first, endRow),
          ...(chart.kind !== 'donut' && { color: (chart.color ?? chartPalette[0] ?? '').slice(1) }),
          ...(!chart.hidesValues && { dataLabels: { showValue: true } }),
        },
      ],
      anchor: { from: place(chart.x, chart.y), to: place(chart.x + chart.width, chart.y + chart.height) },
      legend: chart.legend ?? false,
    }
  })
}

const operators = { above: 'greaterThan', below: 'lessThan', equal: 'equal', different: 'notEqual' } as const

/** A value as a formula names it. */
const written = (value = '') =>
  value !== '' && Number.isFinite(Number(value)) ? value : `"${value.replaceAll('"', '""')}"`

type FileRule = NonNullable<WriteSheet['conditionalRules']>[number]

/** Colours by rule, which go on to follow the cells in other programs. */
export function fileRules({ conditionalFormats = [] }: Sheet, currency: string, { down, across }: Shift): FileRule[] {
  return conditionalFormats.map((rule: ConditionalFormat, at): FileRule => {
    // This reference has no $ signs, so other programs move it along from the first cell to the
    // further ones of the range.
    const first = cellKey(rule.startRow + down, rule.startCol + across)
    const range = `${first}:${cellKey(rule.endRow + down, rule.endCol + across)}`
    // A lower number wins in files, so the first rule of the list gets priority 1.
    const usual = { priority: at + 1, range, style: fileStyle(rule.format, currency) }
    switch (rule.when) {
      case 'between':
        return { ...usual, type: 'cellIs', operator: 'between', formula: [written(rule.value), written(rule.upTo)] }
      case 'contains':
        // SEARCH gives an error where the text is missing, and ISERROR turns that into a yes or
        // no.
        return {
          ...usual,
          type: 'expression',
          formula: `NOT(ISERROR(SEARCH("${(rule.value ?? '').replaceAll('"', '""')}",${first})))`,
        }
      case 'empty':
        // TRIM makes a cell with nothing but spaces count as empty.
        return { ...usual, type: 'expression', formula: `LEN(TRIM(${first}))=0` }
      case 'filled':
        return { ...usual, type: 'expression', formula: `LEN(TRIM(${first}))>0` }
      default:
        return { ...usual, type: 'cellIs', operator: operators[rule.when], formula: written(rule.value) }
    }
  })
}
