import { expect, it } from 'vitest'
import { hoursOf } from '~/packages/core/ordering/openingHours'
import { locationFields } from './locations'

it('opens in the week and closes on the weekend, until somebody says otherwise', () => {
  expect(hoursOf(undefined, 'friday')).toEqual({ open: '09:00', close: '17:00', closed: false })
  expect(hoursOf({}, 'sunday').closed).toBe(true)
  const stored = { sunday: { open: '', close: '22:30:00', closed: false } }
  expect(hoursOf(stored, 'sunday')).toEqual({ open: '09:00', close: '22:30', closed: false })
})

it('stores codes in capitals, and nothing for what was left empty', () => {
  const form = { name: ' Oslo ', currency: ' gbp ', country_code: '', entity_id: '', phone: '', timezone: null }
  expect(locationFields(form)).toEqual({
    name: 'Oslo',
    currency: 'GBP',
    country_code: null,
    entity_id: null,
    phone: null,
    timezone: null,
  })
})
