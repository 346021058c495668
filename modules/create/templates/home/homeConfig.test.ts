import { expect, it } from 'vitest'
import { slotsOf } from './brand/slots'
import { detectOrientation } from './detectOrientation'
import { parseHeroMediaSource } from './heroMedia'
import { homeBlocks, homeConfigOf, mergeBlockOrder } from './homeConfig'

const [first, second, third, ...others] = homeBlocks

it.each([
  ['nothing', [], [...homeBlocks]],
  ['an order without the third part', [...others, second, first], [...others, second, third, first]],
  ['one without the first', [second, third, ...others], [second, third, ...others, first]],
  ['one with a part that is not known here', ['greeting', ...homeBlocks], ['greeting', ...homeBlocks]],
])('gives every part of the page a place in %s', (_, block_order, order) => {
  expect(mergeBlockOrder({ block_order }).block_order).toEqual(order)
})

it('reads what was stored, and takes the usual in the place of what is wrong or missing', () => {
  const read = homeConfigOf({
    newest: { enabled: false },
    overview: { admin_metrics: ['draft_count', 'shoe_size'], member_metrics: 7 },
    featured_collections: { items: [{ collection_id: 'b', sort: 2 }, null, { collection_id: 'a', sort: 1 }] },
  })
  expect(read).toMatchObject({ newest: { enabled: false }, most_used: { enabled: true }, hero: { video_url: null } })
  expect(read.overview.admin_metrics).toEqual(['draft_count'])
  expect(read.overview.member_metrics.length).toBeGreaterThan(0)
  expect(read.featured_collections.items.map(({ collection_id }) => collection_id)).toEqual(['', 'a', 'b'])
})

it.each([
  [3, 5, 2, 3],
  [3, 3, 3, 0],
  [2, 1, 1, 0],
])('shows in %i places, of %i things, %i and the number of %i others', (fitting, count, shown, more) => {
  const slots = slotsOf(Array.from({ length: count }), fitting)
  expect([slots.shown.length, slots.more]).toEqual([shown, more])
})

it.each([
  ['https://www.youtube.com/watch?t=4&v=dQw4w9WgXcQ', 'youtube', '/embed/dQw4w9WgXcQ?'],
  ['https://www.youtube.com/v/dQw4w9WgXcQ12', 'youtube', '/embed/dQw4w9WgXcQ?'],
  ['https://youtu.be/dQw4w9WgXc', undefined, 'https://youtu.be/dQw4w9WgXc'],
  ['https://vimeo.com/video/76979871', 'vimeo', '/video/76979871?'],
  [' https://films.example/kiln.mp4 ', undefined, 'https://films.example/kiln.mp4'],
])('plays %s at the top', (address, provider, part) => {
  const source = parseHeroMediaSource(address, true)
  expect(source).toMatchObject(provider ? { type: 'embed', provider } : { type: 'file', src: part })
  expect(source?.src).toContain(part)
  expect(source?.src.includes('autoplay=1')).toBe(provider !== undefined)
  expect(parseHeroMediaSource(address, false)?.src).not.toMatch(/autoplay|loop|mute|playlist/)
})

it.each([
  [3, 2, 1, 'portrait'],
  [2, 2, 2, 'mixed'],
  [1, 4, 0, 'landscape'],
  [2, 0, 3, 'mixed'],
  [0, 0, 0, 'mixed'],
])('says how %i upright, %i lying and %i square templates stand', (upright, lying, square, orientation) => {
  const sized = (count: number, width: number, height: number) =>
    Array.from({ length: count }, () => ({ width, height }))
  const templates = [...sized(upright, 210, 297), ...sized(lying, 16, 9), ...sized(square, 1, 1), ...sized(1, 5, 0)]
  expect(detectOrientation(templates)).toBe(orientation)
})
