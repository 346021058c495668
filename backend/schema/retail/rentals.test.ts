import { expect, it } from 'vitest'
import { newVenue } from './testVenue'

it('hires out at the rate of each started day, and the last one once', async () => {
  const { workspace_id, client, venue_id } = await newVenue()
  const wheel = crypto.randomUUID()
  const item = { id: wheel, workspace_id, venue_id, name: 'Pottery wheel', price_per_day: 40, quantity_available: 2 }
  await client.from('epos_rental_items').insert(item).throwOnError()
  const book = async (from: string, to: string, id = crypto.randomUUID()) => {
    const [p_start, p_end] = [`2031-05-${from}:00Z`, `2031-05-${to}:00Z`]
    const { data, error } = await client.rpc('book_rental', {
      p_id: id,
      p_venue_id: venue_id,
      p_item_id: wheel,
      p_start,
      p_end,
    })
    return error ? error.hint : data.total
  }
  const first = crypto.randomUUID()
  const outcomes = {
    threeDays: await book('12T09:00', '15T09:00', first),
    anHourMore: await book('14T09:00', '15T10:00'),
    // Both are out on the 14th, one on each other day.
    overBoth: await book('10T09:00', '20T09:00'),
    before: await book('11T09:00', '14T09:00'),
    sameAgain: await book('12T09:00', '15T08:00', first),
    backwards: await book('12T09:00', '12T09:00'),
  }
  expect(outcomes).toEqual({
    threeDays: 120,
    anHourMore: 80,
    overBoth: 'item',
    before: 120,
    sameAgain: 120,
    backwards: 'end',
  })

  const step = async (status: string) =>
    (await client.from('epos_rental_bookings').update({ status, total: 1 }).eq('id', first).select('total')).error?.hint
  expect(await step('completed')).toBe('status')
  expect([await step('active'), await step('cancelled'), await step('completed')]).toEqual([
    undefined,
    'status',
    undefined,
  ])
  const { data: kept } = await client.from('epos_rental_bookings').select('total, items').eq('id', first).single()
  expect(kept).toEqual({ total: 120, items: [{ id: wheel, name: 'Pottery wheel' }] })

  const both = await Promise.all([book('13T09:00', '14T08:00'), book('13T09:00', '14T08:00')])
  expect(both.toSorted()).toEqual([40, 'item'])
})

it('charges no day more for a night in which the clocks go back, and keeps the price that was agreed', async () => {
  const { workspace_id, client, venue_id } = await newVenue()
  const [location_id, wheel, p_id] = [1, 2, 3].map(() => crypto.randomUUID()) as [string, string, string]
  const place = { id: location_id, workspace_id, name: 'Harbour', timezone: 'Europe/Oslo' }
  await client.from('business_locations').insert(place).throwOnError()
  await client.from('epos_venues').update({ location_id }).eq('id', venue_id).throwOnError()
  const item = { id: wheel, workspace_id, venue_id, name: 'Pottery wheel', price_per_day: 40 }
  await client.from('epos_rental_items').insert(item).throwOnError()
  // From ten to ten by the clock on the wall.
  const days = { p_start: '2031-10-25T08:00:00Z', p_end: '2031-10-26T09:00:00Z' }
  const book = async (more: object = {}) => {
    const wish = { p_id, p_venue_id: venue_id, p_item_id: wheel, ...days, ...more }
    return (await client.rpc('book_rental', wish).throwOnError()).data.total
  }
  expect(await book()).toBe(40)
  await client.from('epos_rental_items').update({ price_per_day: 50 }).eq('id', wheel).throwOnError()
  expect(await book({ p_notes: 'Rings before' })).toBe(40)
  expect(await book({ p_end: '2031-10-27T09:00:00Z' })).toBe(100)
})
