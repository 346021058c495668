/** Part of a progressive scale: what of a year's pay lies between the two amounts is taxed at `rate` percent. */
export type TaxBracket = { min: number; max: number | null; rate: number }
export type PayrollTaxSettings = {
  social_security_wage_base: number | null
  social_security_rate: number | null
  medicare_rate: number | null
  additional_medicare_threshold: number | null
  additional_medicare_rate: number | null
  state_tax_rate: number | null
  local_tax_rate: number | null
}
export type WithholdingResult = Record<
  'federal' | 'state' | 'local' | 'socialSecurity' | 'medicare' | 'additionalMedicare',
  number
>
type TaxTable = { brackets: TaxBracket[]; standard_deduction: number | null }

export const calculateBracketTax = (taxable: number, brackets: TaxBracket[]): number =>
  brackets.reduce(
    (tax, { min, max, rate }) => tax + (Math.max(0, Math.min(taxable, max ?? Infinity) - min) * rate) / 100,
    0,
  )

/** Where a workspace in the United States has set nothing else. Rates of settings are fractions. */
export const usualTaxSettings: PayrollTaxSettings = {
  social_security_wage_base: 168_600,
  social_security_rate: 0.062,
  medicare_rate: 0.0145,
  additional_medicare_threshold: 200_000,
  additional_medicare_rate: 0.009,
  state_tax_rate: 0.05,
  local_tax_rate: 0,
}

/** What is withheld from the pay of one period, not rounded. The scale is for a year, so it asks how many periods that has. */
export function calculateWithholding(
  gross: number,
  settings: PayrollTaxSettings | null | undefined,
  yearToDate = 0,
  table?: TaxTable | null,
  periodsPerYear = 1,
): WithholdingResult {
  const rates = settings ?? usualTaxSettings
  const part = (rate: number | null) => gross * (rate ?? 0)
  const belowCap = Math.min(gross, Math.max(0, (rates.social_security_wage_base ?? 0) - yearToDate))
  const aboveThreshold = Math.min(
    gross,
    Math.max(0, yearToDate + gross - (rates.additional_medicare_threshold ?? Infinity)),
  )
  const taxable = Math.max(0, gross * periodsPerYear - (table?.standard_deduction ?? 0))
  return {
    federal: table?.brackets.length ? calculateBracketTax(taxable, table.brackets) / periodsPerYear : gross * 0.22,
    state: part(rates.state_tax_rate),
    local: part(rates.local_tax_rate),
    socialSecurity: belowCap * (rates.social_security_rate ?? 0),
    medicare: part(rates.medicare_rate),
    additionalMedicare: aboveThreshold * (rates.additional_medicare_rate ?? 0),
  }
}
