/** Where the currency of a country is not the dollar of the United States. */
const currencies: Record<string, string> = {
  ...Object.fromEntries(
    'AU AUD|GB GBP|CA CAD|NZ NZD|IN INR|SG SGD|HK HKD|JP JPY|CN CNY|KR KRW|BR BRL|MX MXN|RU RUB|TR TRY|PL PLN|SE SEK|NO NOK|DK DKK|ZA ZAR|AE AED|SA SAR|TW TWD|TH THB|PH PHP'
      .split('|')
      .map((pair) => pair.split(' ')),
  ),
  ...Object.fromEntries('FR DE IT ES NL PT BE AT FI IE GR'.split(' ').map((country) => [country, 'EUR'])),
}

/** The currency of the country that the browser is set to. */
export function defaultCurrencyForLocale(language = globalThis.navigator?.language || 'en-US'): string {
  return currencies[language.split('-')[1]?.toUpperCase() ?? ''] ?? 'USD'
}
