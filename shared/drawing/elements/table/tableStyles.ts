import type { CellStyle, TableCell, TableConfig } from '~/shared/drawing/page/element'
import { readableOn } from '~/packages/core/brand/brandTheme'
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import { seenColors } from '~/shared/drawing/elements/seenColors'
import { mixColors } from '~/shared/drawing/paint/colors'

export type TableStyle = Pick<
  TableConfig,
  | 'borderColor'
  | 'borderWidth'
  | 'outerBorderColor'
  | 'outerBorderWidth'
  | 'cellPadding'
  | 'alternateRowColor'
  | 'headerRowStyle'
  | 'headerColumnStyle'
  | 'tableStylePreset'
>

/** What one style says and another does not, goes with it. */
const noStyle: TableStyle = {
  borderColor: undefined,
  borderWidth: undefined,
  outerBorderColor: undefined,
  outerBorderWidth: undefined,
  cellPadding: undefined,
  alternateRowColor: undefined,
}

const head = (backgroundColor: string, textColor: string): CellStyle => ({
  backgroundColor,
  textColor,
  fontWeight: '600',
})

/** All of them say how a header looks, so that none of an earlier one stays. */
export const tableStylePresets: Record<string, TableStyle> = {
  lines: {
    borderColor: '#cbd5e1',
    borderWidth: 1,
    headerRowStyle: head('#f1f5f9', '#121a2b'),
    headerColumnStyle: head('#f8fafc', '#121a2b'),
  },
  ink: {
    borderColor: '#cbd5e1',
    borderWidth: 1,
    headerRowStyle: head('#121a2b', '#ffffff'),
    headerColumnStyle: head('#e2e8f0', '#121a2b'),
  },
  stripes: {
    borderColor: '#ffffff',
    borderWidth: 0,
    alternateRowColor: '#eef2f7',
    headerRowStyle: head('#31558c', '#ffffff'),
    headerColumnStyle: head('#dbe4f0', '#1e3a63'),
  },
  clay: {
    borderColor: '#ecd9cf',
    borderWidth: 1,
    alternateRowColor: '#fbf4f0',
    headerRowStyle: head('#b9563a', '#ffffff'),
    headerColumnStyle: head('#f3dfd6', '#6d2f1d'),
  },
  moss: {
    borderColor: '#d3ddd7',
    borderWidth: 1,
    outerBorderColor: '#33483f',
    outerBorderWidth: 2,
    headerRowStyle: head('#33483f', '#ffffff'),
    headerColumnStyle: head('#e6ede9', '#33483f'),
  },
  plain: {
    borderColor: '#ffffff00',
    borderWidth: 0,
    headerRowStyle: head('#ffffff00', '#121a2b'),
    headerColumnStyle: head('#ffffff00', '#121a2b'),
  },
}

export const brandStyle = 'brand'
const tint = (color: string, share: number) => parseCssColor(mixColors(color, '#ffffff', share)) ?? color

/** In the colours of the brand, of which the first that stands out from the ground leads. Without any there is no such style. */
export function brandTableStyle(colors: string[], ground = '#ffffff'): TableStyle | undefined {
  const [lead] = seenColors(colors, ground)
  if (!lead) return undefined
  const side = tint(lead, 0.85)
  return {
    borderColor: tint(lead, 0.7),
    borderWidth: 1,
    headerRowStyle: head(lead, readableOn(lead)),
    headerColumnStyle: head(side, readableOn(side)),
  }
}

const styled = (cell: TableCell, style: CellStyle): TableCell => ({
  ...cell,
  backgroundColor: style.backgroundColor ?? cell.backgroundColor,
  textColor: style.textColor ?? cell.textColor,
  fontWeight: style.fontWeight ?? cell.fontWeight,
})

/** Headers take the look of the style; all other cells keep colours of their own. */
function withStyle(table: TableConfig, style: TableStyle): TableConfig {
  const { headerRowStyle, headerColumnStyle } = style
  const cells = table.cells.map((cells, row) =>
    cells.map((cell, column) => {
      if (table.headerRow && row === 0 && headerRowStyle) return styled(cell, headerRowStyle)
      const isSide = table.headerColumn && column === 0 && row > 0
      return isSide && headerColumnStyle ? styled(cell, headerColumnStyle) : cell
    }),
  )
  return { ...table, cells, ...style }
}

export const applyTableStyle = (table: TableConfig, id: string, style: TableStyle): TableConfig =>
  withStyle(table, { ...noStyle, ...style, tableStylePreset: id })

/** What a table took of the brand stays with it, whatever the brand looks like now. */
function takenStyle(table: TableConfig): TableStyle {
  const names = [...Object.keys(noStyle), 'headerRowStyle', 'headerColumnStyle'] as (keyof TableStyle)[]
  return Object.fromEntries(names.map((name) => [name, table[name]]))
}

export function applyTableStylePreset(table: TableConfig, presetId: string): TableConfig {
  const preset = presetId === brandStyle ? takenStyle(table) : tableStylePresets[presetId]
  return preset ? applyTableStyle(table, presetId, preset) : table
}

export type TablePart = 'header' | 'stripes' | 'lines'

export const tablePartColor = (table: TableConfig, part: TablePart): string | undefined =>
  ({
    header: (table.headerRow ? table.headerRowStyle : table.headerColumnStyle)?.backgroundColor,
    stripes: table.alternateRowColor,
    lines: table.borderColor,
  })[part]

/** A colour of its own for a part of the table, which then follows no ready style any more. */
export function paintTable(table: TableConfig, part: TablePart, color: string): TableConfig {
  const own = { ...table, tableStylePreset: undefined }
  if (part === 'stripes') return { ...own, alternateRowColor: color }
  if (part === 'lines') {
    return { ...own, borderColor: color, borderWidth: table.borderWidth || 1, outerBorderColor: color }
  }
  const look = head(color, readableOn(color))
  return withStyle(own, { headerRowStyle: look, headerColumnStyle: look })
}

/** With or without a header at one side. A cell that is none any more gives back what the style gave it. */
export function withHeader(table: TableConfig, side: 'headerRow' | 'headerColumn', isOn: boolean): TableConfig {
  const next = { ...table, [side]: isOn }
  if (isOn) return applyTableStylePreset(next, table.tableStylePreset ?? '')
  const style = side === 'headerRow' ? table.headerRowStyle : table.headerColumnStyle
  const plain = (cell: TableCell): TableCell =>
    style && cell.backgroundColor === style.backgroundColor && cell.textColor === style.textColor
      ? { ...cell, backgroundColor: undefined, textColor: undefined, fontWeight: undefined }
      : cell
  const isHead = (row: number, column: number) => (side === 'headerRow' ? row === 0 : column === 0)
  const cells = table.cells.map((cells, row) => cells.map((cell, column) => (isHead(row, column) ? plain(cell) : cell)))
  // The corner belongs to the header that stays.
  return applyTableStylePreset({ ...next, cells }, table.tableStylePreset ?? '')
}
