/*
 * Holds the steps of getting a number as a pure state machine, from choosing a country through
 * search and confirmation to done. Each step carries the data it needs, so a confirmation can't
 * exist without its country and number. Choosing a country, finishing and resetting are accepted
 * at any step, while picks count only during a search.
 */
import type { NumberForSale, NumberKind, OwnedNumber } from '~/modules/phones/services/calls/NumberFinder'

export type Country = { code: string; name: string }

export type PurchaseState =
  | { step: 'intent' }
  | { step: 'search'; country: Country; type: NumberKind }
  | { step: 'confirm'; country: Country; type: NumberKind; number: NumberForSale }
  | { step: 'confirmOwned'; country: Country; owned: OwnedNumber }
  | { step: 'done'; phoneNumberId: string; phoneNumber: string }

export type PurchaseAction =
  | { type: 'pick_country'; country: Country; kind: NumberKind }
  | { type: 'pick_number'; number: NumberForSale }
  | { type: 'pick_owned'; owned: OwnedNumber }
  | { type: 'purchased'; phoneNumberId: string; phoneNumber: string }
  | { type: 'back' }
  | { type: 'reset' }

/** There the provider has mobile numbers for companies, and next to no others. */
const mobileCountries = new Set(['NO', 'SE', 'DK', 'FI', 'AU'])
/**
 * Gives 'mobile' for 'NO' and 'local' for 'US'. The lookup is exact, so codes must be in capitals.
 */
export const usualKind = (country: string): NumberKind => (mobileCountries.has(country) ? 'mobile' : 'local')

/** The way to a number. What does not fit where somebody is changes nothing. */
export function numberPurchaseReducer(state: PurchaseState, action: PurchaseAction): PurchaseState {
  if (action.type === 'pick_country') return { step: 'search', country: action.country, type: action.kind }
  if (action.type === 'purchased')
    return { step: 'done', phoneNumberId: action.phoneNumberId, phoneNumber: action.phoneNumber }
  if (action.type === 'reset') return { step: 'intent' }
  // Both confirmations return to the search with the kind worked out anew from the country, since
  // confirmOwned carries none. The first step and done have nowhere to go back to and return the
  // same object.
  if (action.type === 'back') {
    if (state.step === 'search') return { step: 'intent' }
    if (state.step === 'confirm' || state.step === 'confirmOwned')
      return { step: 'search', country: state.country, type: usualKind(state.country.code) }
    return state
  }
  // Just the two picks are left by now. They need the country of a search, so elsewhere the state
  // is returned untouched.
  if (state.step !== 'search') return state
  const { country, type } = state
  return action.type === 'pick_number'
    ? { step: 'confirm', country, type, number: action.number }
    : { step: 'confirmOwned', country, owned: action.owned }
}
