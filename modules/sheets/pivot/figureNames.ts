import type { Aggregation, PivotConfig, PivotValueField } from './pivotConfig'

type Figure = PivotValueField & { before?: string }

const shownName = ({ label, field }: PivotValueField) => label ?? field

/**
 * Changes the figures of a table. Two of one field would share its name, so each says how it is summarised, unless somebody has
 * named it. A table that is sorted by a figure goes on with it under its new name.
 */
export function changeFigures(
  { valueFields, sort }: PivotConfig,
  change: (figures: Figure[]) => Figure[],
  nameOf: (field: string, aggregation: Aggregation) => string,
): Partial<PivotConfig> {
  const plain = valueFields.map((figure): Figure => {
    const { label, ...rest } = figure
    const isOwn = label !== undefined && label !== nameOf(figure.field, figure.aggregation)
    return { ...rest, ...(isOwn && { label }), before: shownName(figure) }
  })
  const changed = change(plain)
  const isTwice = (field: string) => changed.filter((one) => one.field === field).length > 1
  const named = changed.map(({ before, ...figure }) => {
    const label = figure.label ?? (isTwice(figure.field) ? nameOf(figure.field, figure.aggregation) : undefined)
    return { before, figure: { ...figure, ...(label !== undefined && { label }) } }
  })
  const isSorted = ({ before }: { before?: string }) =>
    before !== undefined && (sort?.field === before || sort?.field.endsWith(` - ${before}`))
  const sorted = sort && named.find(isSorted)
  const field = sort && sorted?.before && sort.field.slice(0, -sorted.before.length) + shownName(sorted.figure)
  return { valueFields: named.map(({ figure }) => figure), ...(sort && field && { sort: { ...sort, field } }) }
}
