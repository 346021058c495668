import { countryCode } from '~/packages/core/countries'

/** Where people write on Letter; everybody else has A4. */
const letterCountries = ['US', 'CA', 'MX', 'PH', 'CL', 'CO', 'CR', 'DO', 'GT', 'HN', 'NI', 'PA', 'PR', 'SV', 'VE']

/** The paper of a country, which is given by its code or as somebody has typed it. */
export const usualPaper = (country: string | null | undefined): 'a4' | 'letter' =>
  country && letterCountries.includes(countryCode(country) ?? '') ? 'letter' : 'a4'

/** Width and height in millimetres. */
export const sheets = { a4: [210, 297], letter: [215.9, 279.4] } as const

/** The same in whole pixels: pictures that fill a page would leave an edge. */
export const sheetsInPixels = { a4: [794, 1123], letter: [816, 1056] } as const
