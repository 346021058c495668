import { toCoins } from '~/packages/core/coins'
import { text, type Text } from '~/packages/core/text'
import { taxRegions, unitedStates } from './taxFigures'

type TaxComponent = { key: string; label: Text; rate: number; amount: number }
type Exercise = {
  shares?: number | null
  exercisePrice?: number | null
  /** What a share is worth on the day. */
  fmv?: number | null
  /** What else the person earns in the year. */
  annualIncome?: number | null
  /** "US", or one of `taxRegions`. */
  region: string
  currency: string
  exerciseType?: string
  usStateRate?: number | null
}

const amountOf = (value: number | null | undefined) => Math.max(value ?? 0, 0)

/** What an employer in the United States withholds of extra pay, by line. */
export function usWithholdingComponents(taxable: number, annualIncome: number, stateRate: number): TaxComponent[] {
  const { federal, socialSecurity, socialSecurityWageBase, medicare, additionalMedicare, additionalMedicareThreshold } =
    unitedStates
  const belowWageBase = Math.min(taxable, Math.max(socialSecurityWageBase - annualIncome, 0))
  const aboveThreshold = Math.min(taxable, Math.max(annualIncome + taxable - additionalMedicareThreshold, 0))
  return [
    { key: 'federal', label: text('equity:tax.federal', 'Federal income tax'), rate: federal, base: taxable },
    { key: 'state', label: text('equity:tax.state', 'State income tax'), rate: stateRate, base: taxable },
    {
      key: 'social_security',
      label: text('equity:tax.social', 'Social Security'),
      rate: socialSecurity,
      base: belowWageBase,
    },
    { key: 'medicare', label: text('equity:tax.medicare', 'Medicare'), rate: medicare, base: taxable },
    {
      key: 'addl_medicare',
      label: text('equity:tax.medicareMore', 'Additional Medicare'),
      rate: additionalMedicare,
      base: aboveThreshold,
    },
  ]
    .map(({ base, ...one }) => ({ ...one, amount: base * one.rate }))
    .filter(({ key, amount }) => key === 'federal' || amount !== 0)
}

const usNote = text(
  'equity:tax.noteUs',
  'Uses US supplemental withholding rates; actual liability depends on your bracket and filing status.',
)
const isoNote = text(
  'equity:tax.noteIso',
  'ISOs have no ordinary income tax at exercise, but the spread is an AMT preference item (≈{{rate}}% estimate).',
)

/** What somebody would owe for turning options into shares. Nothing for a region of which there are no figures. */
export function estimateExerciseTax({ region, currency, exerciseType, ...given }: Exercise) {
  const toMoney = (amount: number) => toCoins(amount, currency)
  const shares = amountOf(given.shares)
  const exercisePrice = amountOf(given.exercisePrice)
  const fmv = amountOf(given.fmv)
  const isUs = region === 'US'
  const isIso = isUs && exerciseType === 'iso'
  const table = taxRegions[region]
  if (!isUs && !table) return undefined
  const spread = Math.max(fmv - exercisePrice, 0)
  const totalSpread = spread * shares
  const exerciseCost = exercisePrice * shares
  const totalFMV = fmv * shares
  const taxableIncome = isIso ? 0 : totalSpread
  const components = (
    table
      ? table.components.map((one) => ({ ...one, amount: taxableIncome * one.rate }))
      : usWithholdingComponents(taxableIncome, amountOf(given.annualIncome), amountOf(given.usStateRate))
  ).map((one) => ({ ...one, amount: toMoney(one.amount) }))
  const totalTax = toMoney(components.reduce((sum, { amount }) => sum + amount, 0))
  return {
    year: table?.year ?? unitedStates.year,
    spread,
    totalSpread,
    exerciseCost,
    totalFMV,
    taxableIncome,
    components,
    totalTax,
    amt: isIso ? toMoney(totalSpread * unitedStates.amtEstimate) : 0,
    netProceeds: toMoney(totalFMV - exerciseCost - totalTax),
    effectiveRate: taxableIncome > 0 ? (totalTax / taxableIncome) * 100 : 0,
    sharesToCover: fmv > 0 ? Math.ceil(Math.round((totalTax / fmv) * 1e6) / 1e6) : 0,
    notes: table?.notes ?? [...(isIso ? [isoNote] : []), usNote],
  }
}
