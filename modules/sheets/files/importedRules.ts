/*
 * Turns one conditional rule of a workbook file into a colour rule of ours, or gives undefined
 * when its kind, comparison, first limit, style or place has no counterpart. The caller drops such
 * rules and reports them by comparing how many came through.
 */
import type { Sheet as FileSheet } from 'hucre/xlsx'
import { boundsOf, isInGrid, parseCellKey } from '~/modules/sheets/model/address'
import type { ConditionalFormat } from '~/modules/sheets/model/sheet'
import type { createFormatReader } from './cellFormatOf'

type FileRule = NonNullable<FileSheet['conditionalRules']>[number]

const conditions: { [operator: string]: ConditionalFormat['when'] | undefined } = {
  greaterThan: 'above',
  lessThan: 'below',
  equal: 'equal',
  notEqual: 'different',
  between: 'between',
}

/** A limit of a rule; nothing where it follows from other cells. */
function limitOf(formula: string): string | undefined {
  // Doubled quotes within a quoted text stand for one: "say ""hi""" becomes say "hi". A plain 5
  // passes as it is, while A1 gives nothing.
  const text = /^"((?:[^"]|"")*)"$/.exec(formula)?.[1]
  return text === undefined ? (Number.isFinite(Number(formula)) ? formula : undefined) : text.replaceAll('""', '"')
}

/** A colour by rule as ours has it; nothing for other kinds, such as bars within cells. */
export function importedRule(
  { type, operator, formula = '', style, range }: FileRule,
  { formatOf }: ReturnType<typeof createFormatReader>,
): ConditionalFormat | undefined {
  const when = operator && conditions[operator]
  const [value, upTo] = [formula].flat().map(limitOf)
  // A rule for a single cell has no colon, so B2 serves as both corners.
  const [first = '', last = first] = range.split(':')
  const [start, end] = [parseCellKey(first), parseCellKey(last)]
  const format = formatOf(style)
  if (type !== 'cellIs' || !when || value === undefined || !format || !start || !end) return undefined
  if (!isInGrid(start) || !isInGrid(end)) return undefined
  return { ...boundsOf({ start, end }), id: crypto.randomUUID(), when, value, ...(upTo && { upTo }), format }
}
