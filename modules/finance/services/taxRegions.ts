import { countryCode } from '~/packages/core/countries'
import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

export type TaxCode = { code: string; name: Text; rate: number }
export type TaxTemplate = { taxes: TaxCode[] }

const tax = (code: string, name: Text, rate: number): TaxCode => ({ code, name, rate })
const names = {
  gst: text('finance:taxName.gst', 'GST'),
  noGst: text('finance:taxName.noGst', 'GST free'),
  standard: text('finance:taxName.standard', 'Standard rate'),
  reduced: text('finance:taxName.reduced', 'Reduced rate'),
  zero: text('finance:taxName.zero', 'Zero rate'),
  exempt: text('finance:taxName.exempt', 'Exempt'),
  food: text('finance:taxName.food', 'Food'),
  culture: text('finance:taxName.culture', 'Travel and culture'),
  lodging: text('finance:taxName.lodging', 'Overnight stays'),
  none: text('finance:taxName.none', 'No tax'),
}

/** The taxes of regions whose rates have names of their own. In the United States they differ by place. */
const named = {
  AU: { taxes: [tax('GST', names.gst, 10), tax('FRE', names.noGst, 0)] },
  GB: { taxes: [tax('S', names.standard, 20), tax('R', names.reduced, 5), tax('Z', names.zero, 0)] },
  US: { taxes: [tax('EXEMPT', names.exempt, 0)] },
  SG: { taxes: [tax('SR', names.standard, 9), tax('ZR', names.zero, 0)] },
  NO: {
    taxes: [
      tax('H', names.standard, 25),
      tax('M', names.food, 15),
      tax('L', names.culture, 12),
      tax('F', names.exempt, 0),
    ],
  },
  CH: {
    taxes: [
      tax('S', names.standard, 8.1),
      tax('R3.8', names.lodging, 3.8),
      tax('R2.6', names.reduced, 2.6),
      tax('Z', names.exempt, 0),
    ],
  },
  INTL: { taxes: [tax('NONE', names.none, 0)] },
}

/**
 * The rates of the European Union and Iceland, the usual one first, without those of islands and other single places. Held against the
 * Commission's database of taxes (TEDB) and the tax offices of Iceland and Switzerland as published on 23 September 2026.
 */
const rates = {
  AT: [20, 13, 10, 4.9],
  BE: [21, 12, 6],
  BG: [20, 9],
  CY: [19, 9, 5, 3],
  CZ: [21, 12],
  DE: [19, 7],
  DK: [25],
  EE: [24, 13, 9],
  ES: [21, 10, 4],
  FI: [25.5, 13.5, 10],
  FR: [20, 10, 5.5, 2.1],
  GR: [24, 13, 6],
  HR: [25, 13, 5],
  HU: [27, 18, 5],
  IE: [23, 13.5, 9],
  IS: [24, 11],
  IT: [22, 10, 5, 4],
  LT: [21, 12, 5],
  LU: [17, 14, 8, 3],
  LV: [21, 12, 5],
  MT: [18, 12, 7, 5],
  NL: [21, 9],
  PL: [23, 8, 5],
  PT: [23, 13, 6],
  RO: [21, 11],
  SE: [25, 12, 6],
  SI: [22, 9.5, 5],
  SK: [23, 19, 5],
}

export type TaxRegion = keyof typeof named | keyof typeof rates

const byRate = ([usual = 0, ...reduced]: number[]): TaxTemplate => ({
  taxes: [
    tax('S', names.standard, usual),
    ...reduced.map((rate) => tax(`R${rate}`, names.reduced, rate)),
    tax('Z', names.exempt, 0),
  ],
})

export const taxTemplates = {
  ...Object.fromEntries(Object.entries(rates).map(([country, all]) => [country, byRate(all)])),
  ...named,
} as Record<TaxRegion, TaxTemplate>
export const taxRegionKeys = Object.keys(taxTemplates) as TaxRegion[]

/** For countries whose taxes nobody has entered here. */
export const fallbackRegion: TaxRegion = 'INTL'

const isRegion = (code: string): code is TaxRegion => Object.hasOwn(taxTemplates, code)
const word = (value: Json | undefined) => (typeof value === 'string' ? value.trim().toUpperCase() : '')

export const storedRegion = (settings: Json | undefined): TaxRegion | undefined => {
  const region = word(jsonObject(jsonObject(settings).tax_jurisdiction).region)
  return isRegion(region) ? region : undefined
}

/** "NO" for "Norway": people also write countries out. */
const regionNamed = (country: string | null | undefined): string => countryCode(country ?? '') ?? word(country ?? '')

/** By which rules a workspace most likely keeps its books. */
export function resolveTaxRegion(settings: Json | undefined, onboardingCountry?: string, language?: string): TaxRegion {
  const { tax_jurisdiction, company_details } = jsonObject(settings)
  const candidates = [
    word(jsonObject(tax_jurisdiction).region),
    regionNamed(jsonText(jsonObject(company_details).country)),
    word(onboardingCountry),
    word(language?.split('-')[1]),
  ]
  for (const candidate of candidates) {
    if (candidate === 'OTHER') return 'INTL'
    if (isRegion(candidate)) return candidate
  }
  return fallbackRegion
}

type Company = { country: string | null; jurisdiction: string | null; is_primary: boolean | null }

/** Whose taxes a company has: those of its country. For the first one somebody may have chosen others. */
export function regionOfCompany(company: Company | null | undefined, settings: Json | undefined): TaxRegion {
  const chosen = company?.is_primary === false ? undefined : storedRegion(settings)
  if (chosen && chosen !== 'INTL') return chosen
  const own = [company?.country, company?.jurisdiction].map(regionNamed).find(isRegion)
  return own ?? chosen ?? (company?.is_primary === false ? fallbackRegion : resolveTaxRegion(settings))
}

const usualCodes = new Set(['GST', 'S', 'SR', 'H'])

/** Companies of several countries share their accounts: what has the usual tax of one of them has that of the others, too. */
export const ownCode = (code: string | null, { taxes }: TaxTemplate): string | null =>
  code && usualCodes.has(code) && !taxes.some((one) => one.code === code) ? (taxes[0]?.code ?? code) : code

/** The rate that an account brings along: by its tax, which can also be a rate. Where a region has no rates, the usual one is that of the company's
    papers. Null is without tax, 0 is free of it. */
export function taxRateOf(
  account: { tax_rate: string | null; role: string | null } | undefined,
  template: TaxTemplate,
  usualRate = 0,
): number | null {
  const { taxes } = template
  const isUsual = account?.tax_rate ? usualCodes.has(account.tax_rate) : account?.role === 'sales'
  if (isUsual && taxes.every(({ rate }) => rate === 0)) return usualRate || null
  const code = ownCode(account?.tax_rate ?? null, template)
  if (!code) return null
  return taxes.find((one) => one.code === code)?.rate ?? (Number.isFinite(Number(code)) ? Number(code) : null)
}
