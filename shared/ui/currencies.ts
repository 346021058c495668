import { allCurrencies } from '~/packages/core/currencyOfCountry'

const traded =
  'EUR USD GBP CHF NOK SEK DKK ISK PLN CZK HUF RON BGN TRY UAH CAD MXN BRL ARS CLP COP AUD NZD JPY CNY HKD TWD KRW SGD MYR THB IDR PHP VND INR PKR AED SAR ILS EGP MAD NGN KES ZAR'.split(
    ' ',
  )

/** To choose from beside an amount: those in use come first, then what is traded most. */
export const currenciesWith = (...inUse: string[]): string[] => [...new Set([...inUse, ...traded, ...allCurrencies])]
