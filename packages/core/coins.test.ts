import { expect, it } from 'vitest'
import { inCoins, writeCoins } from './coins'

it.each([
  ['de-AT', 1105.95, 'EUR', '1.105,95'],
  ['de', -1105.95, 'EUR', '-1.105,95'],
  ['de-CH', -1105.95, 'CHF', '-1’105.95'],
  ['en', 128000, 'USD', '128,000.00'],
  ['en', 128000, 'JPY', '128,000'],
  ['en', 12.5, 'BHD', '12.500'],
])('writes money in %s as it stands beside its currency', (locale, amount, currency, written) => {
  const plain = (text: string) => text.replace(/['’]/g, '’')
  expect(plain(writeCoins(amount, currency, locale))).toBe(written)
  const withCurrency = new Intl.NumberFormat(locale, inCoins(currency)).format(Math.abs(amount))
  expect(plain(withCurrency)).toContain(written.replace('-', ''))
})
