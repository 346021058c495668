/** Country, dialling prefix, and the digits of its longest national numbers. */
const countries = `
AE 971 9|AR 54 11|AT 43 13|AU 61 9|BD 880 10|BE 32 9|BG 359 9|BR 55 11|CA 1 10|CH 41 9|CL 56 9|CN 86 11|CO 57 10
CY 357 8|CZ 420 9|DE 49 11|DK 45 8|EE 372 8|EG 20 10|ES 34 9|FI 358 12|FR 33 9|GB 44 10|GR 30 10|HK 852 8|HR 385 9
HU 36 9|ID 62 12|IE 353 9|IL 972 9|IN 91 10|IS 354 9|IT 39 11|JP 81 10|KE 254 9|KR 82 10|LT 370 8|LU 352 11|LV 371 8
MA 212 9|MT 356 8|MX 52 10|MY 60 10|NG 234 10|NL 31 9|NO 47 8|NZ 64 10|PE 51 9|PH 63 10|PK 92 10|PL 48 9|PT 351 9
RO 40 9|RS 381 9|SA 966 9|SE 46 9|SG 65 8|SI 386 8|SK 421 9|TH 66 9|TR 90 10|TW 886 9|UA 380 9|US 1 10|VN 84 10|ZA 27 9`
  .split(/[\n|]/)
  .filter(Boolean)
  .map((row) => {
    const [code = '', digits = '', longest] = row.split(' ')
    return { code, prefix: `+${digits}`, longest: Number(longest) }
  })

export const COUNTRY_DIAL_PREFIXES: readonly { code: string; prefix: string }[] = countries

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
