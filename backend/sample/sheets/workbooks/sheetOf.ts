import { columnLetters } from '~/packages/core/documents/columnLetters'

type Format = { [name: string]: string | number | boolean }
export type Cell = string | number | null | { value?: string | number | null; formula?: string; format?: Format }

/** A formula with the result that it has, as workbooks are stored. */
export const formula = (written: string, value: number, format?: Format): Cell => ({
  value,
  formula: written,
  ...(format && { format }),
})

export const euros = { numberFormat: 'currency', currency: 'EUR', decimalPlaces: 2 }
export const share = { numberFormat: 'percent', decimalPlaces: 0 }
export const dark = { bold: true, bgColor: '#33483F', textColor: '#FFFFFF' }

/** A sheet out of its rows, with whatever else is set on it. */
export const sheetOf = (name: string, rows: Cell[][], more: object = {}) => ({
  id: name.toLowerCase().replaceAll(' ', '-'),
  name,
  colWidths: {},
  rowHeights: {},
  ...more,
  cells: Object.fromEntries(
    rows.flatMap((row, at) =>
      row.flatMap((cell, col) => {
        if (cell === null) return []
        return [
          [`${columnLetters(col)}${at + 1}`, typeof cell === 'object' ? { value: null, ...cell } : { value: cell }],
        ]
      }),
    ),
  ),
})
