import { COUNTRY_DIAL_PREFIXES, normalizePhoneNumber, phoneCountry } from '~/packages/core/contactCards/phoneNumbers'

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
const countryOf = (number: string) =>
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

/** Behind the prefix people often go on as at home, with a 0, or write the prefix once more. */
function withoutRepeats(number: string): string {
  const country = countryOf(number)
  // Italy dials the zero from abroad too.
  if (!country || country.prefix === '+39') return number
  const { prefix, code } = country
  const local = number.slice(prefix.length).replace(/^0+/, '')
  const isTwice = local.startsWith(prefix.slice(1)) && local.length > (phoneCountry(code)?.longest ?? 15)
  return prefix + (isTwice ? local.slice(prefix.length - 1) : local)
}

/**
 * What stands in a field while somebody types a number, in the shape of its country. One with "+" or "00" keeps its own
 * country, and one with words, such as an extension, stays as it is.
 */
export function shapePhone(text: string, countryCode: string): string {
  // A number from abroad that was pasted behind the prefix has its own.
  const typed = text.replace(/^\s*\+\d+\s+(?=\+|00)/, '')
  const prefix = phoneCountry(countryCode)?.prefix ?? ''
  const isForeign = /^\s*(\+|00)/.test(typed)
  // After one 0 another may follow, which begins a number from abroad.
  if (/[^\d\s()+./-]/.test(typed) || typed.trim() === '0' || (!prefix && !isForeign)) return typed
  if (!/\d/.test(typed)) return typed.trim()
  return formatPhoneForDisplay(withoutRepeats(normalizePhoneNumber(typed, prefix)))
}
