/*
 * Drives the purchase reducer through whole sequences of actions and checks where they end,
 * including actions that don't fit the step.
 */
import { expect, it } from 'vitest'
import { numberPurchaseReducer, type PurchaseAction, type PurchaseState } from './numberPurchase'

const norway = { code: 'NO', name: 'Norway' }
const number = { phoneNumber: '+4790000001', place: null, monthlyPrice: 3, currency: 'USD' }
/**
 * Folds the actions over the reducer from the first step, so walk(search, pick) is the state after
 * both.
 */
const walk = (...actions: PurchaseAction[]) => actions.reduce<PurchaseState>(numberPurchaseReducer, { step: 'intent' })

it('leads to a number and back, and ignores what does not fit', () => {
  const search: PurchaseAction = { type: 'pick_country', country: norway, kind: 'local' }
  const pick: PurchaseAction = { type: 'pick_number', number }
  expect(walk(pick)).toEqual({ step: 'intent' })
  expect(walk(search, pick)).toEqual({ step: 'confirm', country: norway, type: 'local', number })
  // The search began with local, but going back picks the country's usual kind, which is mobile
  // for NO.
  expect(walk(search, pick, { type: 'back' })).toEqual({ step: 'search', country: norway, type: 'mobile' })
  expect(walk(search, { type: 'back' })).toEqual({ step: 'intent' })
  const done = walk(search, pick, { type: 'purchased', phoneNumberId: '1', phoneNumber: number.phoneNumber })
  // toBe compares identity: an ignored action must return the same object, not an equal copy.
  expect(numberPurchaseReducer(done, { type: 'back' })).toBe(done)
})
