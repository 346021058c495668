import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { accountAddress, accountOfCountry, askProvider } from './providerAccount'

export type NumberKind = 'local' | 'mobile' | 'tollfree'
export type NumberForSale = {
  phoneNumber: string
  place: string | null
  monthlyPrice: number | null
  currency: string | null
}

/** The provider's names for the kinds: in an address, and in its list of prices. */
export const kindNames = {
  local: ['Local', 'local'],
  mobile: ['Mobile', 'mobile'],
  tollfree: ['TollFree', 'toll free'],
} as const

type Found = { available_phone_numbers?: { phone_number: string; locality?: string | null; region?: string | null }[] }
type Prices = { price_unit?: string; phone_number_prices?: { number_type: string; current_price: string }[] }

/** What the provider answers. It knows nothing of countries in which it has no such numbers. */
export async function askForNumbers<Answer extends object>(url: string): Promise<Partial<Answer>> {
  const answer = await askProvider(url)
  if (answer?.status === 404) return {}
  if (!answer?.ok) throw new FunctionProblem(502, 'The phone provider did not answer. Try again in a moment')
  return (await answer.json()) as Answer
}

/** What a number costs a month, where the provider has such ones in the country. */
export async function priceOfNumber(
  country: string,
  kind: NumberKind,
): Promise<Pick<NumberForSale, 'monthlyPrice' | 'currency'>> {
  const [, priced] = kindNames[kind]
  const prices = await askForNumbers<Prices>(`https://pricing.twilio.com/v1/PhoneNumbers/Countries/${country}`)
  const price = Number(prices.phone_number_prices?.find(({ number_type }) => number_type === priced)?.current_price)
  return { monthlyPrice: Number.isFinite(price) ? price : null, currency: prices.price_unit?.toUpperCase() ?? null }
}

/** The numbers of a kind that can be had in a country, with what one costs a month. */
export async function findNumbersForSale(country: string, kind: NumberKind): Promise<NumberForSale[]> {
  const [path] = kindNames[kind]
  const [found, price] = await Promise.all([
    askForNumbers<Found>(
      accountAddress(`AvailablePhoneNumbers/${country}/${path}.json?PageSize=30`, accountOfCountry(country)),
    ),
    // Without its price a number can still be shown.
    priceOfNumber(country, kind).catch(() => ({ monthlyPrice: null, currency: null })),
  ])
  return (found.available_phone_numbers ?? []).map(({ phone_number, locality, region }) => ({
    phoneNumber: phone_number,
    place: [locality, region].filter(Boolean).join(', ') || null,
    ...price,
  }))
}
