/*
 * Finds the text to put before an amount, first in a table by country, then from the currency of
 * that country.
 */
import { currencyOfCountry } from '~/packages/core/currencyOfCountry'

const symbols = Object.fromEntries(
  Object.entries({
    '£': 'GB',
    '€': 'DE FR IT ES NL BE AT PT FI IE GR LU MT CY SK SI EE LV LT',
    S$: 'SG',
    R: 'ZA',
    A$: 'AU',
    NZ$: 'NZ',
    C$: 'CA',
    '₹': 'IN',
    '¥': 'JP',
    '₩': 'KR',
    'kr ': 'SE NO DK',
    'CHF ': 'CH',
  }).flatMap(([symbol, countries]) => countries.split(' ').map((country) => [country, symbol])),
)

/** What stands before amounts of pay in a country. */
export function getCurrencySymbol(country: string): string {
  const currency = currencyOfCountry(country)
  return symbols[country] ?? (currency === 'USD' ? '$' : `${currency} `)
}
