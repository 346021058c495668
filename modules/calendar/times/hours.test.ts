import { expect, it } from 'vitest'
import { bestHour, covers, instantOf, slotAt, whoHas } from './hours'

it('stores hours as instants by the clock of the visitor', () => {
  const starts = [9, 10].map((at) => instantOf('2026-07-06', at, 'Europe/Oslo'))
  expect(starts.map(slotAt)).toEqual([
    { start: '2026-07-06T07:00:00.000Z', end: '2026-07-06T08:00:00.000Z' },
    { start: '2026-07-06T08:00:00.000Z', end: '2026-07-06T09:00:00.000Z' },
  ])
})

it('finds the hour that suits most, also where clocks differ by half an hour', () => {
  const kolkata = [13, 14].map((at) => slotAt(instantOf('2026-07-06', at, 'Asia/Kolkata')))
  const oslo = [9, 10].map((at) => slotAt(instantOf('2026-07-06', at, 'Europe/Oslo')))
  const [nine = '', ten = '', eleven = ''] = [9, 10, 11].map((at) => instantOf('2026-07-06', at, 'Europe/Oslo'))
  expect([nine, ten, eleven].map((start) => covers(kolkata, start))).toEqual([false, true, false])
  const people = [
    { name: 'Ana', email: 'ana@x.example', available_slots: oslo },
    { name: 'Ravi', email: 'ravi@x.example', available_slots: kolkata },
  ]
  const found = whoHas(people, [nine, ten, eleven])
  expect(bestHour(found, 0)).toBe(ten)
  expect(bestHour(found, Date.parse(ten))).toBeUndefined()
})
