import { browserCountry } from './countries'

/** Each currency but the dollar of the United States, with the countries that pay in it. */
const currencies: Record<string, string> = Object.fromEntries(
  [
    'AED AE|AFN AF|ALL AL|AMD AM|AOA AO|ARS AR|AUD AU KI NR TV|AWG AW|AZN AZ|BAM BA|BBD BB|BDT BD|BHD BH|BIF BI',
    'BMD BM|BND BN|BOB BO|BRL BR|BSD BS|BTN BT|BWP BW|BYN BY|BZD BZ|CAD CA|CDF CD|CHF CH LI|CLP CL|CNY CN|COP CO',
    'CRC CR|CUP CU|CVE CV|CZK CZ|DJF DJ|DKK DK FO GL|DOP DO|DZD DZ|EGP EG|ERN ER|ETB ET',
    'EUR FR DE IT ES NL PT BE AT FI IE GR LU EE LV LT SK SI HR MT CY BG AD MC SM VA ME XK AX GF GP MF MQ PM RE YT',
    'FJD FJ|FKP FK|GBP GB GG IM JE|GEL GE|GHS GH|GIP GI|GMD GM|GNF GN|GTQ GT|GYD GY|HKD HK|HNL HN|HTG HT|HUF HU',
    'IDR ID|ILS IL|INR IN|IQD IQ|IRR IR|ISK IS|JMD JM|JOD JO|JPY JP|KES KE|KGS KG|KHR KH|KMF KM|KRW KR|KWD KW',
    'KYD KY|KZT KZ|LAK LA|LBP LB|LKR LK|LRD LR|LSL LS|LYD LY|MAD MA|MDL MD|MGA MG|MKD MK|MMK MM|MNT MN|MOP MO',
    'MRU MR|MUR MU|MVR MV|MWK MW|MXN MX|MYR MY|MZN MZ|NAD NA|NGN NG|NIO NI|NOK NO|NPR NP|NZD NZ|OMR OM|PEN PE',
    'PGK PG|PHP PH|PKR PK|PLN PL|PYG PY|QAR QA|RON RO|RSD RS|RUB RU|RWF RW|SAR SA|SBD SB|SCR SC|SDG SD|SEK SE',
    'SGD SG|SLE SL|SOS SO|SRD SR|SYP SY|SZL SZ|THB TH|TJS TJ|TMT TM|TND TN|TOP TO|TRY TR|TTD TT|TWD TW|TZS TZ',
    'UAH UA|UGX UG|UYU UY|UZS UZ|VES VE|VND VN|VUV VU|WST WS|XAF CF CG CM GA GQ TD|XCD AG AI DM GD KN LC MS VC',
    'XOF BF BJ CI GW ML NE SN TG|XPF NC PF WF|YER YE|ZAR ZA|ZMW ZM',
  ]
    .flatMap((line) => line.split('|'))
    .flatMap((entry) => {
      const [currency = '', ...countries] = entry.split(' ')
      return countries.map((country) => [country, currency])
    }),
)

/** All that some country pays in. */
export const allCurrencies = ['USD', ...new Set(Object.values(currencies))]

export const currencyOfCountry = (country: string): string => currencies[country] ?? 'USD'

/** The currency of the country that the browser is set to. */
export const defaultCurrencyForLocale = (language?: string): string => currencyOfCountry(browserCountry(language))
