/** Countries whose books begin with accounts of their own. */
const withChart = new Set(['AU', 'GB', 'NO', 'SG', 'US'])

type Known = { countryCode: string; isFullyPopulated: boolean; hasPayrollJurisdiction: boolean }

/** How far the product covers a country: pay and books, the books alone, or neither. */
export function getJurisdictionCoverage({ countryCode, isFullyPopulated, hasPayrollJurisdiction }: Known) {
  const country = countryCode.toUpperCase()
  const hasCoaTemplate = withChart.has(country)
  const level =
    isFullyPopulated && hasPayrollJurisdiction
      ? 'full'
      : hasCoaTemplate || isFullyPopulated || hasPayrollJurisdiction
        ? 'accounting_only'
        : 'unsupported'
  return { level, coaRegion: hasCoaTemplate ? country : 'INTL', hasCoaTemplate } as const
}
