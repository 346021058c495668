/*
 * Finds the link of one cell, either from the cell itself or by running the first argument of its
 * HYPERLINK formula against the calculated nodes.
 */
import { read } from '~/modules/sheets/calculation/recalculate'
import { type Calculated, nodeIn } from '~/modules/sheets/calculation/nodes'
import { FormulaError } from '~/modules/sheets/formulas/errors'
import { isArea, toText } from '~/modules/sheets/formulas/values'
import { cellAt, type OpenSheet } from '~/modules/sheets/model/openSheet'

/** Where the words of a cell lead: as it is stored, or by its HYPERLINK as that stands now. */
export function linkIn(known: Calculated | undefined, sheet: OpenSheet, row: number, col: number): string | undefined {
  const cell = cellAt(sheet, row, col)
  // Nodes are found by the ids of row and column, not by their positions.
  const node =
    cell?.formula === undefined ? undefined : known && nodeIn(known, sheet.rows.idAt(row), sheet.cols.idAt(col))
  // A node made from another formula than the cell has now is out of date, so the stored link
  // stands in.
  if (!node || node.formula !== cell?.formula) return cell?.link
  const { made } = node.read.compiled
  const address = made && 'call' in made && made.call === 'HYPERLINK' ? made.runs[0] : undefined
  const link = address?.({ row, col, read: (place, asRange) => read(node, place, asRange) })
  // An empty result, an area or an error gives no link, and the stored one is not tried again.
  return link === undefined || link === null || isArea(link) || link instanceof FormulaError ? undefined : toText(link)
}
