export const aggregations = ['sum', 'count', 'countDistinct', 'average', 'min', 'max', 'median', 'stdDev'] as const
export type Aggregation = (typeof aggregations)[number]

export const filterOperators = ['eq', 'neq', 'gt', 'gte', 'lt', 'lte', 'in', 'contains'] as const
export type PivotFilterValue = string | number | null | undefined | readonly (string | number)[]
export type PivotFilter = { field: string; operator: (typeof filterOperators)[number]; value: PivotFilterValue }

export type PivotValueField = { field: string; label?: string; aggregation: Aggregation }

export type PivotConfig = {
  /** The outermost first. */
  rowFields: string[]
  columnFields: string[]
  valueFields: PivotValueField[]
  filters?: PivotFilter[]
  /** By one of the columns of the result. */
  sort?: { field: string; direction: 'asc' | 'desc' }
  showSubtotals?: boolean
  showColumnTotals?: boolean
}

/** One row of the source, by the names of its columns. */
export type PivotRecord = Record<string, string | number | null | undefined>

export type PivotRow = {
  /** One for each row field, and only that of its own level filled. */
  headers: string[]
  values: (number | null)[]
  level: number
  isSubtotal?: boolean
  isGrandTotal?: boolean
  /** All groups that it lies in, the outermost first. */
  path: string[]
}

export type PivotResult = {
  columnHeaders: string[]
  /** What each column has in common; nothing where the name of its figure says all. */
  columnKeys: string[][]
  rows: PivotRow[]
  grandTotal?: PivotRow
  meta: { rowCount: number; columnCount: number; sourceRowCount: number }
}
