import { expect, it } from 'vitest'
import { type EventPhoto, newEventCode, typedCode } from '~/packages/core/events/socialEvents'
import { type ShownEvent, withNews } from './shownEvent'
import { drawnPhotos, placeInColumns, placeInRows } from './wall/placePhotos'

const photo = (id: string, minute: number, more: Partial<EventPhoto> = {}): EventPhoto => ({
  id,
  kind: 'photo',
  url: `${id}.jpg?token=1`,
  small_url: null,
  width: 3,
  height: 2,
  caption: null,
  author_name: null,
  created_at: `2026-06-20T12:${String(minute).padStart(2, '0')}:00.000001+00:00`,
  is_waiting: false,
  ...more,
})

it('fills each row of a wall exactly, and keeps few of many photos in the document', () => {
  const shapes = [1.5, 0.75, 1, 1.78, 1.5, 0.5]
  const photos = Array.from({ length: 2000 }, (_, at) => ({ width: shapes[at % shapes.length]! * 600, height: 600 }))
  const wall = placeInRows(photos, 1000)
  const ends = wall.placed.filter(({ y }, at, { [at + 1]: next }) => next && next.y !== y)
  expect(ends.length).toBeGreaterThan(100)
  for (const last of ends) {
    expect(last.x + last.width).toBeCloseTo(1000)
    expect(last.height).toBeGreaterThan(130)
    expect(last.height).toBeLessThanOrEqual(280)
  }
  expect(drawnPhotos(wall, 20_000, 20_900).length).toBeLessThanOrEqual(60)
  expect(drawnPhotos(placeInColumns(photos, 390), 20_000, 20_800).length).toBeLessThanOrEqual(60)
})

it('follows what the server says: new photos in their place, removed ones gone, the end of the event', () => {
  const shown = { photos: [photo('b', 20), photo('a', 10)], hasMore: true, readAt: Date.now() } as ShownEvent
  const news = (photos: EventPhoto[], gone: string[] = []) => ({ event: 'photos', payload: { photos, gone } })
  const idsAfter = (heard: { event: string; payload: unknown }) =>
    withNews(shown, heard)
      ?.photos.map(({ id }) => id)
      .join('')
  expect(idsAfter(news([photo('c', 30)]))).toBe('cba')
  expect(idsAfter(news([], ['b']))).toBe('a')
  // It lies behind those that are there, and comes with the others of its time.
  expect(idsAfter(news([photo('0', 1)]))).toBe('ba')
  expect(idsAfter(news([photo('b', 20, { url: 'b.jpg?token=2' })]))).toBe('ba')
  expect(withNews(shown, news([photo('b', 20, { url: 'b.jpg?token=2' })]))?.photos[0]?.url).toBe('b.jpg?token=1')
  expect(withNews(shown, { event: 'board', payload: { board: null } })).toBeUndefined()
})

it('reads codes as people type them, and makes whole ones', () => {
  expect(['7kq2xf', ' 7KQ 2XF ', '7kq-2xf', '7KQ2X', '7KQ2XFF', 'ÆKQ2XF'].map(typedCode)).toEqual([
    '7KQ2XF',
    '7KQ2XF',
    '7KQ2XF',
    undefined,
    undefined,
    undefined,
  ])
  expect(Array.from({ length: 200 }, newEventCode).every((code) => typedCode(code) === code)).toBe(true)
})
