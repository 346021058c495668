import { browserCountry } from './countries'

/** Where the currency of a country is not the dollar of the United States. */
const currencies: Record<string, string> = {
  ...Object.fromEntries(
    'AU AUD|GB GBP|CA CAD|NZ NZD|IN INR|SG SGD|HK HKD|JP JPY|CN CNY|KR KRW|BR BRL|MX MXN|RU RUB|TR TRY|PL PLN|SE SEK|NO NOK|DK DKK|ZA ZAR|AE AED|SA SAR|TW TWD|TH THB|PH PHP|CH CHF|LI CHF|IS ISK|CZ CZK|HU HUF|RO RON|UA UAH|IL ILS'
      .split('|')
      .map((pair) => pair.split(' ')),
  ),
  ...Object.fromEntries(
    'FR DE IT ES NL PT BE AT FI IE GR LU EE LV LT SK SI HR MT CY BG'.split(' ').map((country) => [country, 'EUR']),
  ),
}

export const currencyOfCountry = (country: string): string => currencies[country] ?? 'USD'

/** The currency of the country that the browser is set to. */
export const defaultCurrencyForLocale = (language?: string): string => currencyOfCountry(browserCountry(language))
