import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

export type TaxCode = { code: string; name: string; rate: number }
export type TaxTemplate = { taxes: TaxCode[] }

const tax = (code: string, name: string, rate: number): TaxCode => ({ code, name, rate })

/** The taxes of each region that has a chart of accounts of its own. In the United States rates differ by place. */
export const taxTemplates = {
  AU: { taxes: [tax('GST', 'GST', 10), tax('FRE', 'GST free', 0)] },
  GB: { taxes: [tax('S', 'Standard rate', 20), tax('R', 'Reduced rate', 5), tax('Z', 'Zero rate', 0)] },
  US: { taxes: [tax('EXEMPT', 'Exempt', 0)] },
  SG: { taxes: [tax('SR', 'Standard rate', 9), tax('ZR', 'Zero rate', 0)] },
  NO: {
    taxes: [
      tax('H', 'Standard rate', 25),
      tax('M', 'Food', 15),
      tax('L', 'Travel and culture', 12),
      tax('F', 'Exempt', 0),
    ],
  },
  INTL: { taxes: [tax('NONE', 'No tax', 0)] },
} satisfies Record<string, TaxTemplate>
export type TaxRegion = keyof typeof taxTemplates
export const taxRegionKeys = Object.keys(taxTemplates) as TaxRegion[]

/** For countries without a chart of their own. */
export const fallbackRegion: TaxRegion = 'INTL'

const isRegion = (code: string): code is TaxRegion => Object.hasOwn(taxTemplates, code)
const word = (value: Json | undefined) => (typeof value === 'string' ? value.trim().toUpperCase() : '')

export const storedRegion = (settings: Json | undefined): TaxRegion | undefined => {
  const region = word(jsonObject(jsonObject(settings).tax_jurisdiction).region)
  return isRegion(region) ? region : undefined
}

const names = new Intl.DisplayNames(['en'], { type: 'region' })
/** "NO" for "Norway": people also write countries out. */
const regionNamed = (country: string) =>
  taxRegionKeys.find((key) => key !== 'INTL' && names.of(key)?.toUpperCase() === country) ?? country

/** By which rules a workspace most likely keeps its books. */
export function resolveTaxRegion(settings: Json | undefined, onboardingCountry?: string, language?: string): TaxRegion {
  const { tax_jurisdiction, company_details } = jsonObject(settings)
  const candidates = [
    word(jsonObject(tax_jurisdiction).region),
    regionNamed(word(jsonObject(company_details).country)),
    word(onboardingCountry),
    word(language?.split('-')[1]),
  ]
  for (const candidate of candidates) {
    if (candidate === 'OTHER') return 'INTL'
    if (isRegion(candidate)) return candidate
  }
  return fallbackRegion
}

/** The rate that an account brings along: by its tax, which can also be a rate. Where a region has no rates, sales have that of the company's
    papers. Null is without tax, 0 is free of it. */
export function taxRateOf(
  account: { tax_rate: string | null; role: string | null } | undefined,
  { taxes }: TaxTemplate,
  usualRate = 0,
): number | null {
  const code = account?.tax_rate
  if (code) return taxes.find((one) => one.code === code)?.rate ?? (Number.isFinite(Number(code)) ? Number(code) : null)
  return account?.role === 'sales' && taxes.every(({ rate }) => rate === 0) ? usualRate || null : null
}
