import { COUNTRY_DIAL_PREFIXES, phoneCountry } from '~/packages/core/contactCards/phoneNumbers'

/** How countries group the digits of a number: what stands for each digit is filled in from the start. */
const groups: Record<string, string | undefined> = {
  US: '(000) 000-0000',
  CA: '(000) 000-0000',
  AU: '000 000 000',
  GB: '0000 000000',
}

const fill = (form: string, digits: string) => {
  let at = 0
  return form.replace(/0/g, () => digits[at++] ?? '')
}

/** The country of a number as it is dialled. Two share the prefix 1, and are written alike. */
export const countryOf = (number: string) =>
  COUNTRY_DIAL_PREFIXES.toSorted((a, b) => b.prefix.length - a.prefix.length).find(({ prefix }) =>
    number.startsWith(prefix),
  )

/** A stored number as people read it. */
export function formatPhoneForDisplay(number: string | null | undefined): string {
  const text = number?.trim() ?? ''
  const country = text.startsWith('+') ? countryOf(text) : undefined
  if (!country) return text
  const { prefix, code } = country
  const local = text.slice(prefix.length).replace(/\D/g, '')
  const form = groups[code]
  const isWhole = form && form.replace(/[^0]/g, '').length === local.length
  return `${prefix} ${isWhole ? fill(form, local) : (local.match(/.{1,3}/g) ?? []).join(' ')}`.trim()
}

/** What somebody types as a number of a country, in its groups. The 0 with which calls at home begin is left out. */
export function formatPhoneAsTyped(typed: string, countryCode: string): string {
  const form = groups[countryCode]
  const digits = typed.replace(/\D/g, '')
  if (!form) return digits
  const local = digits.replace(/^0+/, '')
  const [first = ''] = form.match(/0+/) ?? []
  if (local.length <= first.length) return local
  const most = local.slice(0, form.replace(/[^0]/g, '').length)
  // Up to the last digit that is there.
  let left = most.length
  const end = form.split('').findIndex((sign) => sign === '0' && --left < 0)
  return fill(end < 0 ? form : form.slice(0, end), most).replace(/[ -]$/, '')
}

/** How many digits the numbers of a country have, without the 0 of calls at home. */
export function isLocalLength(countryCode: string, digits: string): boolean {
  const country = phoneCountry(countryCode)
  const { length } = digits.replace(/\D/g, '').replace(/^0+/, '')
  return country ? length >= country.shortest && length <= country.longest : length >= 6
}
