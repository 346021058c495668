import { expect, it } from 'vitest'
import { readBooking } from './readBooking'

/** A Wednesday. */
const today = '2026-06-10'
const late = Object.fromEntries(
  ['wednesday', 'thursday', 'saturday'].map((day) => [day, { open: '11:00', close: '23:00', closed: false }]),
)

it.each([
  [
    'four tomorrow at eight, Nordhem Living',
    { party_size: 4, date: '2026-06-11', time: '20:00', guest_name: 'Nordhem Living' },
  ],
  [
    'A table for two on Saturday at 7:30 pm for Ingrid Solberg',
    { party_size: 2, date: '2026-06-13', time: '19:30', guest_name: 'Ingrid Solberg' },
  ],
  [
    'Bord til fire i morgen klokken åtte, Åse Lund',
    { party_size: 4, date: '2026-06-11', time: '20:00', guest_name: 'Åse Lund' },
  ],
  ['6 people 2026-06-18 at 12', { party_size: 6, date: '2026-06-18', time: '12:00' }],
  ['tonight at 9', { date: today, time: '21:00' }],
])('reads "%s"', (words, booking) => {
  expect(readBooking(words, today, late)).toEqual({ intent: 'book', ...booking })
})

it('tells a cancellation from a booking, and other words from both', () => {
  expect(readBooking('Cancel Nordhem', today, late)).toEqual({ intent: 'cancel', guest_name: 'Nordhem' })
  expect(readBooking('Avbestill bordet til Åse', today, late)).toEqual({ intent: 'cancel', guest_name: 'Åse' })
  expect(readBooking('Good morning', today, late).intent).toBe('other')
})

it('takes the morning where only that is open', () => {
  const early = { thursday: { open: '07:00', close: '15:00', closed: false } }
  expect(readBooking('two tomorrow at nine', today, early).time).toBe('09:00')
})
