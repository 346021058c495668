import { text, type Text } from '~/packages/core/text'
import { american } from '~/modules/legal/equity/equity'

type RegionTax = {
  /** Whose figures these are. */
  year: number
  /** How a company names the law that it is under. */
  law: RegExp
  components: { key: string; label: Text; rate: number }[]
  notes: Text[]
}

/** What is withheld in the United States. Rates are fractions. */
export const unitedStates = {
  year: 2026,
  law: american,
  federal: 0.22,
  socialSecurity: 0.062,
  socialSecurityWageBase: 184_500,
  medicare: 0.0145,
  additionalMedicare: 0.009,
  additionalMedicareThreshold: 200_000,
  amtEstimate: 0.26,
}

const incomeTax = text('equity:tax.income', 'Income tax')
const nationalInsurance = text('equity:tax.insurance', 'National insurance')

/** Of each region other than the United States, what somebody with a good ordinary pay owes on what they gain. */
export const taxRegions: Record<string, RegionTax> = {
  NO: {
    year: 2026,
    law: /norway|norge|\bno\b/i,
    components: [
      { key: 'income', label: incomeTax, rate: 0.22 },
      { key: 'bracket', label: text('equity:tax.bracket', 'Bracket tax'), rate: 0.137 },
      { key: 'insurance', label: nationalInsurance, rate: 0.076 },
    ],
    notes: [
      text('equity:tax.noteBracket', 'Your bracket depends on all that you earn in the year.'),
      text('equity:tax.noteStartup', 'Options under the scheme for start-ups are taxed when the shares are sold.'),
    ],
  },
  GB: {
    year: 2026,
    law: /united kingdom|great britain|england|wales|\b(uk|gb)\b/i,
    components: [
      { key: 'income', label: incomeTax, rate: 0.4 },
      { key: 'insurance', label: nationalInsurance, rate: 0.02 },
    ],
    notes: [
      text('equity:tax.noteBracket', 'Your bracket depends on all that you earn in the year.'),
      text('equity:tax.noteFavoured', 'Options under a tax-favored scheme may owe none of this at exercise.'),
    ],
  },
}

/** The region whose figures fit a company, by its jurisdiction or country. */
export function taxRegionOf(law: string | null | undefined): string | undefined {
  if (!law) return undefined
  if (unitedStates.law.test(law)) return 'US'
  return Object.entries(taxRegions).find(([, region]) => region.law.test(law))?.[0]
}
