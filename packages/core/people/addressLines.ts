import { comma } from '~/packages/core/languages/comma'
import { countryCode, countryName } from '~/packages/core/countries'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** Where the postcode stands behind the town: "Melbourne VIC 3000". */
export const codeLast: ReadonlySet<string> = new Set('AU CA GB ID IE IN NZ SG TH US ZA'.split(' '))

/** Where an address names a state or province. */
export const namesState: ReadonlySet<string> = new Set('AU BR CA CN ID IN JP KP KR MX MY TH TW US'.split(' '))

const withoutPostcodes = new Set(
  'AE AG AO AW BF BI BJ BO BS BW BZ CD CF CG CM DJ DM ER FJ GA GD GM GQ GY HK JM KI KM KN KP LY ML MO MR MW NR PA QA RW SB SC SL SR ST SY TD TG TL TO TV UG VU YE ZW'.split(
    ' ',
  ),
)

/** Whether letters need a postcode there, by the code of the country or its name. */
export const needsPostcode = (country: string | null | undefined): boolean =>
  !withoutPostcodes.has(countryCode(country ?? '') ?? '')

const eastern = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}]/u

/** The parts of an address, however the record names them. */
export function addressParts(address: Json | undefined) {
  const parts = jsonObject(address)
  const part = (...names: string[]) =>
    names.flatMap((name) => (typeof parts[name] === 'string' && parts[name].trim()) || [])[0] ?? ''
  return {
    streets: [
      part('address_line1', 'address_line_1', 'street', 'line1'),
      part('address_line2', 'address_line_2', 'street2'),
    ],
    code: part('postal_code', 'postcode', 'zip'),
    city: part('city'),
    state: part('state'),
    country: part('country'),
  }
}

/**
 * An address as letters show it, from the street to the country. In Chinese, Japanese and Korean it goes from the large to the
 * small: "〒611-0021 京都府宇治市1-2".
 */
export function addressLines(address: Json | undefined, language?: string): string[] {
  const { streets, code, city, state, country } = addressParts(address)
  const land = countryCode(country) ?? ''
  const place = city + state || streets.join('')
  if (eastern.test(place)) {
    const whole = [city.startsWith(state) ? '' : state, city, ...streets].filter(Boolean)
    const sign = /^\d{3}-?\d{4}$/.test(code) ? '〒' : ''
    const line = [code && sign + code, whole.join(/\p{Script=Hangul}/u.test(place) ? ' ' : '')]
      .filter(Boolean)
      .join(' ')
    // Nobody names their own country in a letter that stays there.
    const isHome = !language || new Intl.Locale(language).maximize().region === land
    return [line, isHome ? '' : countryName(country, language)].filter(Boolean)
  }
  const town = [city, state].filter(Boolean).join(/US|CA/.test(land) ? ', ' : ' ')
  const rest = codeLast.has(land) ? [[town, code]] : [[code, city], [state]]
  return [...streets, ...rest.map((words) => words.filter(Boolean).join(' ')), countryName(country, language)].filter(
    Boolean,
  )
}

const isLatin = (text: string): boolean => !/[^\P{L}\p{Script=Latin}]/u.test(text)

/** The same on one line, with the comma of its own letters. What was stored as one text stays as it is. */
export function addressLine(address: Json | undefined, language?: string): string {
  if (typeof address === 'string') return address.trim()
  const lines = addressLines(address, language)
  return lines.join(isLatin(lines.join('')) ? ', ' : comma(language))
}
