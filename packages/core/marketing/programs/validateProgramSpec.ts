import type { AdProgramSpec } from './adProgramSpec'
import { issue, resultOf, type IssueCode, type SpecIssue, type SpecValidationResult } from './specIssues'

/** Which of these findings hold. */
const found = (...tests: [isSo: boolean, code: IssueCode][]): SpecIssue[] =>
  tests.flatMap(([isSo, code]) => (isSo ? [issue(code)] : []))

/** A missing amount is none, and so is what is no number. */
const isAmount = (value: number | null | undefined): value is number => Number.isFinite(value)

const moment = (day: string | null | undefined) => Date.parse(day ?? '')

export function validateBrand(brand: AdProgramSpec['brand']): SpecValidationResult {
  const { websiteUrl, productName = '', valueProposition = '', targetCountries } = brand
  return resultOf(
    found(
      [Boolean(websiteUrl) && !URL.canParse(websiteUrl ?? ''), 'INVALID_WEBSITE_URL'],
      [targetCountries.length === 0, 'MISSING_TARGET_COUNTRIES'],
    ),
    found(
      [!websiteUrl, 'MISSING_WEBSITE_URL'],
      [productName.length < 2, 'MISSING_PRODUCT_NAME'],
      [valueProposition.length < 10, 'WEAK_VALUE_PROP'],
    ),
  )
}

export function validateBudget(budget: AdProgramSpec['budget'], _networks: string[] = []): SpecValidationResult {
  const { totalBudget: total, startDate, endDate, allocationRule, platformAllocation } = budget
  // West of here it is still yesterday.
  const today = new Date(Date.now() - 12 * 3_600_000).toISOString().slice(0, 10)
  const errors = found(
    [!isAmount(total) || total <= 0, 'INVALID_BUDGET'],
    [!startDate, 'MISSING_START_DATE'],
    [Boolean(startDate) && startDate!.split('T')[0]! < today, 'PAST_START_DATE'],
    [Boolean(endDate) && moment(endDate) <= moment(startDate), 'INVALID_DATE_RANGE'],
  )
  if (allocationRule === 'manual' && platformAllocation) {
    const sum = Object.values(platformAllocation).reduce((all, { percentage }) => all + percentage, 0)
    if (!(Math.abs(sum - 100) <= 0.1)) {
      const message = `Platform allocation must total 100% (currently ${sum.toFixed(1)}%)`
      errors.push(issue('INVALID_ALLOCATION', { message }))
    }
  }
  return resultOf(errors, found([isAmount(total) && total < 10, 'LOW_BUDGET']))
}

export function validateTargeting(targeting: AdProgramSpec['targeting'], networks: string[]): SpecValidationResult {
  const { geo, personas, keywordGroups = [] } = targeting
  const isEverywhere = geo.included.every(({ type }) => type === 'country')
  const isAnybody = personas.every(({ demographics: { ageMin, ageMax } }) => ageMin === 18 && ageMax >= 65)
  return resultOf(
    found([geo.included.length === 0, 'MISSING_GEO_TARGETING']),
    found(
      [personas.length === 0, 'MISSING_PERSONAS'],
      [isEverywhere && isAnybody, 'BROAD_TARGETING'],
      [networks.includes('google') && keywordGroups.length === 0, 'MISSING_KEYWORDS'],
    ),
  )
}

export function validateGuardrails(guardrails: AdProgramSpec['guardrails']): SpecValidationResult {
  const { maxDailySpend: most, maxChangePerDay, cooldownMinutes } = guardrails
  const change = maxChangePerDay?.budget
  return resultOf(
    found([!isAmount(most) || most <= 0, 'INVALID_MAX_SPEND']),
    found(
      [isAmount(change) && change > 50, 'HIGH_BUDGET_CHANGE'],
      [isAmount(cooldownMinutes) && cooldownMinutes < 30, 'SHORT_COOLDOWN'],
    ),
  )
}

/** Everything that can be said of a program before any network is asked about it. */
export function validateProgramSpec(spec: AdProgramSpec, networks: string[]): SpecValidationResult {
  const parts = [
    validateBrand(spec.brand),
    validateBudget(spec.budget, networks),
    validateTargeting(spec.targeting, networks),
    validateGuardrails(spec.guardrails),
  ]
  return resultOf(
    parts.flatMap(({ errors }) => errors),
    parts.flatMap(({ warnings }) => warnings),
  )
}
