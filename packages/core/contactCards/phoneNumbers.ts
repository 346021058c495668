/** Country, dialling prefix, and the digits of its longest national numbers; behind them those of its shortest, where these differ. */
const countries = `
AE 971 9 8|AR 54 11 10|AT 43 13 7|AU 61 9|BD 880 10 8|BE 32 9 8|BG 359 9 8|BR 55 11 10|CA 1 10|CH 41 9|CL 56 9|CN 86 11 9
CO 57 10|CY 357 8|CZ 420 9|DE 49 11 6|DK 45 8|EE 372 8 7|EG 20 10 8|ES 34 9|FI 358 12 6|FR 33 9|GB 44 10 9|GR 30 10|HK 852 8
HR 385 9 8|HU 36 9 8|ID 62 12 8|IE 353 9 7|IL 972 9 8|IN 91 10|IS 354 9 7|IT 39 11 6|JP 81 10 9|KE 254 9|KR 82 10 8|LT 370 8
LU 352 11 5|LV 371 8|MA 212 9|MT 356 8|MX 52 10|MY 60 10 8|NG 234 10 8|NL 31 9|NO 47 8|NZ 64 10 8|PE 51 9 8|PH 63 10 8
PK 92 10 9|PL 48 9|PT 351 9|RO 40 9|RS 381 9 8|SA 966 9|SE 46 9 7|SG 65 8|SI 386 8|SK 421 9|TH 66 9 8|TR 90 10|TW 886 9 8
UA 380 9|US 1 10|VN 84 10 9|ZA 27 9`
  .split(/[\n|]/)
  .filter(Boolean)
  .map((row) => {
    const [code = '', digits = '', longest, shortest = longest] = row.split(' ')
    return { code, prefix: `+${digits}`, longest: Number(longest), shortest: Number(shortest) }
  })

export const COUNTRY_DIAL_PREFIXES: readonly { code: string; prefix: string }[] = countries

/** Where a country is known by its code: its prefix, and how long its numbers are. */
export const phoneCountry = (code: string | undefined) => countries.find((country) => country.code === code)

/** The country that a whole number belongs to. Of those that share a prefix the largest stands for all. */
export const countryOfNumber = (number: string): string | undefined =>
  countries
    .filter(({ prefix }) => number.startsWith(prefix))
    .toSorted((a, b) => b.prefix.length - a.prefix.length || Number(b.code === 'US') - Number(a.code === 'US'))[0]?.code

export function countryDialPrefix(code: string | null | undefined): string {
  return countries.find((country) => country.code === code?.toUpperCase())?.prefix ?? '+1'
}

/**
 * A number as every country can dial it, for one written at home or abroad. `39 212 3456` may be a number within
 * Italy, so the prefix counts as written only after a "+" or "00", or where the number is too long for its country.
 */
export function normalizePhoneNumber(number: string, dialPrefix: string): string {
  const prefix = dialPrefix.replace(/\D/g, '')
  const isInternational = /^\s*(\+|00)/.test(number)
  // "+47 (0)22…" names a zero that is only dialled at home.
  const digits = (isInternational ? number.replace('(0)', '') : number).replace(/\D/g, '')
  if (isInternational) return `+${digits.replace(/^0+/, '')}`
  const longest = countries.find((country) => country.prefix === `+${prefix}`)?.longest ?? 15 - prefix.length
  // Italy dials the zero from abroad too.
  const national = prefix === '39' ? digits : digits.replace(/^0+/, '')
  const isWithPrefix = prefix !== '' && national.startsWith(prefix) && national.length > longest
  return `+${isWithPrefix ? national : prefix + national}`
}
