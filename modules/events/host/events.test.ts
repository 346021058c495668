import { expect, it } from 'vitest'
import { featuresOf } from '~/packages/core/events/socialEvents'
import { detailsOf, valuesOfEvent } from './eventForm'
import { archiveName, buildEventAiContext, endingOf, fewAtATime } from './events'

it('names the archive of an event and the photos in it', () => {
  expect(archiveName('Summer Party 2024!')).toBe('Summer-Party-2024--photos.zip')
  expect(archiveName('夏祭り Фото')).toBe('夏祭り-Фото-photos.zip')
  const cases: [address: string, type: string, ending: string][] = [
    ['https://files.example/a/b.png?token=x.y.z', 'image/png', 'png'],
    ['a/social_events/b/c.webp', '', 'webp'],
    ['https://files.example/photo?token=x.y.z', 'image/jpeg', 'jpg'],
    ['https://files.example/photo', '', 'jpg'],
  ]
  for (const [address, type, ending] of cases) expect(endingOf(address, type)).toBe(ending)
})

it('fetches a few of many at a time, and keeps their order', async () => {
  let running = 0
  let most = 0
  const done = await fewAtATime(
    Array.from({ length: 40 }, (_, at) => at),
    6,
    async (item) => {
      most = Math.max(most, ++running)
      await new Promise((resolve) => setTimeout(resolve, (item * 7) % 5))
      running--
      return item * 2
    },
  )
  expect(done).toEqual(Array.from({ length: 40 }, (_, at) => at * 2))
  expect(most).toBe(6)
})

it('tells the assistant what it writes about', () => {
  const none = { photos: 0, contributors: undefined, guestbook: 9 }
  expect(buildEventAiContext({ name: 'Open house', event_type: 'Party', flow: 'personal' }, none)).toBe(
    'Event name: "Open house", type: Party, category: private, photos shared: 0, guestbook messages: 9',
  )
  expect(buildEventAiContext({ name: 'Retailer day', flow: 'business' })).toBe(
    'Event name: "Retailer day", category: business',
  )
  expect(buildEventAiContext({ name: 'Fair' })).toBe('Event name: "Fair"')
})

it('begins with other features at work than at a party', () => {
  const on = (flow: 'business' | 'personal') =>
    Object.entries(featuresOf(flow)).flatMap(([feature, isOn]) => (isOn ? [feature] : []))
  expect(on('business')).toEqual(['polls', 'qa', 'recording'])
  expect(on('personal')).toEqual(['photo_booth', 'photo_battles', 'guestbook', 'leaderboard'])
})

it.each([
  ['Asia/Tokyo', '2027-06-02', '01:30'],
  ['America/Los_Angeles', '2027-06-01', '09:30'],
])('keeps the hour of an event by the clock of %s, wherever somebody changes it', (timezone, day, time) => {
  const event_date = '2027-06-01T16:30:00.000Z'
  const event = { name: 'Firing', event_type: null, description: null, event_date, flow: 'personal' as const }
  const values = valuesOfEvent({ ...event, settings: { timezone } } as Parameters<typeof valuesOfEvent>[0])
  expect(values).toMatchObject({ day, time })
  expect(detailsOf(values)).toMatchObject({ event_date, settings: { timezone } })
})
