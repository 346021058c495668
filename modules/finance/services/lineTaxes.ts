type Line = { tax_rate?: number | null }

/** Whether lines name rates of their own, in place of the one of the document. */
export const hasOwnTaxes = (lines: Line[]): boolean =>
  lines.some(({ tax_rate }) => tax_rate !== null && tax_rate !== undefined)

/** Gives each line a rate of its own, which begins as that of the document, or takes them away with null. */
export const withOwnTaxes = <Own extends Line>(lines: Own[], rate: number | null): Own[] =>
  lines.map((line) => ({ ...line, tax_rate: rate === null ? null : (line.tax_rate ?? rate) }))

/**
 * The rate that a product brings to its line: none where it is that of the document, or where somebody has freed the document of
 * tax. Papers of a company that has no usual rate begin without one, and nobody has freed them.
 */
export const ownTax = (rate: number | null, documentRate: number | null, companyRate: number | null): number | null =>
  (rate ?? 0) === (documentRate ?? 0) || (!documentRate && companyRate) ? null : rate
