import { plainDigits } from '~/packages/core/languages/plainDigits'
import { normalizePhoneNumber, phoneCountry } from '~/packages/core/contactCards/phoneNumbers'
import { countryOf, formatPhoneForDisplay } from './formatPhone'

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
  const typed = plainDigits(text).replace(/^\s*\+\d+\s+(?=\+|00)/, '')
  const prefix = phoneCountry(countryCode)?.prefix ?? ''
  const isForeign = /^\s*(\+|00)/.test(typed)
  // After one 0 another may follow, which begins a number from abroad.
  if (/[^\d\s()+./-]/.test(typed) || typed.trim() === '0' || (!prefix && !isForeign)) return typed
  if (!/\d/.test(typed)) return typed.trim()
  return formatPhoneForDisplay(withoutRepeats(normalizePhoneNumber(typed, prefix)))
}
