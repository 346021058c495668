type Line = { tax_rate?: number | null }

/** Whether lines name rates of their own, in place of the one of the document. */
export const hasOwnTaxes = (lines: Line[]): boolean =>
  lines.some(({ tax_rate }) => tax_rate !== null && tax_rate !== undefined)

/** Gives each line a rate of its own, which begins as that of the document, or takes them away with null. */
export const withOwnTaxes = <Own extends Line>(lines: Own[], rate: number | null): Own[] =>
  lines.map((line) => ({ ...line, tax_rate: rate === null ? null : (line.tax_rate ?? rate) }))

/** The rate that a product brings to its line: none where it is that of the document, or where the document is free of tax. */
export const ownTax = (rate: number | null, usualRate: number | null): number | null =>
  !usualRate || rate === usualRate ? null : rate
