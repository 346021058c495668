/*
 * Checks the plain functions behind portals, without a browser or a server: moving sections and
 * changing blocks, recognizing blocks by title, building paths and addresses, and the look of the
 * page. The first two tests share one small set of zones, which the functions under test must not
 * alter, since each expectation starts from it again.
 */
import { expect, it } from 'vitest'
import { blockTypeForSectionTitle } from '~/modules/brand/portals/blockNames'
import { fontRules, paintPortal } from '~/modules/brand/portals/page/portalLook'
import { frameOfFilm } from '~/modules/brand/services/filmFrame'
import { paintOf } from '~/modules/brand/portals/page/things'
import { portalBaseAt } from '~/modules/brand/portals/portals'
import { slugOfName } from '~/modules/brand/services/portals/portalAddresses'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import { changePortalBlock, movePortalSection } from './zones'

/**
 * `kept` stands for content that an edit does not mention.
 */
const section = (id: string) => ({
  id,
  title: id,
  blocks: [{ id: `${id} block`, block_type: 'rich_text', content: { heading: id, kept: 1 }, display_options: {} }],
})
const zones = [
  { id: 'all', zone_type: 'public', sections: [section('a'), section('b')] },
  { id: 'members', zone_type: 'members', sections: [section('c')] },
]
/**
 * Writes the order as one string, with a bar between zones; the zones above read 'ab|c'.
 */
const orderOf = (moved: typeof zones) => moved.map(({ sections }) => sections.map(({ id }) => id).join('')).join('|')

it('moves sections, also into the next zone', () => {
  expect(orderOf(movePortalSection(zones, 'b', -1) as typeof zones)).toBe('ba|c')
  expect(orderOf(movePortalSection(zones, 'b', 1) as typeof zones)).toBe('a|bc')
  // The first section of a zone goes to the end of the zone before it, and the emptied zone stays.
  expect(orderOf(movePortalSection(zones, 'c', -1) as typeof zones)).toBe('abc|')
  // `toBe` asks for the very same array: a move that is not possible must not make a copy that
  // looks like a change.
  expect(movePortalSection(zones, 'a', -1)).toBe(zones)
})

it('keeps what a block says besides the changed words', () => {
  const [zone] = changePortalBlock(zones, 'a block', { heading: 'New' })
  expect(zone!.sections[0]!.blocks[0]!.content).toEqual({ heading: 'New', kept: 1 })
})

it.each([
  ['Asset  gallery', 'asset_grid'],
  ['documents', 'document_library'],
  ['Our story', null],
])('knows the block of a section called %s', (title, type) => {
  // Neither capitals nor a doubled space matter, and a title that fits no block gives null.
  expect(blockTypeForSectionTitle(title)).toBe(type)
})

it.each([
  ['/customers/sales/portals/1', '/customers/sales/portals'],
  ['/brand/portals/partner/1', '/brand/portals/partner'],
  ['/brand/portals/partners', '/brand/portals/list'],
  ['/brand/hub', '/brand/portals/list'],
])('leads from %s to %s', (from, base) => {
  // 'partners' is not 'partner': a part of the path has to match as a whole, or the list is used.
  expect(portalBaseAt(from)).toBe(base)
})

it('writes names as addresses', () => {
  // Letters with marks become plain ones, 'Ærø' turning into 'aero', and '&' leaves no second
  // hyphen behind.
  expect(slugOfName(' Presse & Bilder på Ærø! ')).toBe('presse-bilder-pa-aero')
})

it('paints gradients with their stops in place', () => {
  // Given from last to first on purpose, since the result has to be sorted by position.
  const stops = [
    { color: '#fff', position: 100 },
    { color: '#000', position: 0 },
  ]
  expect(paintOf({ type: 'gradient', stops })).toBe('linear-gradient(90deg, #000 0%, #fff 100%)')
  expect(paintOf({ type: 'gradient', gradientType: 'radial', stops })).toMatch(/^radial-gradient\(circle, #000 0%/)
  // Something without any color still gets a neutral paint.
  expect(paintOf({})).toBe('#ccc')
})

it('never lets a typeface write rules of its own', () => {
  const font = { family: "X'} body{display:none", source: 'uploaded', variants: [{ url: "a');}*{color:red" }] }
  const rules = fontRules(font)
  // Whatever a name or an address holds, it stays within its quotes.
  expect(rules).not.toMatch(/X'|a'/)
  expect(fontRules()).toBe('')
})

it('writes readable words on any brand', () => {
  // No color, one bright color, a mixed set, and pure white with black: each must give readable
  // text and buttons.
  for (const colors of [[], ['#ffee00'], ['#33483f', '#b9563a', '#ecdcc6'], ['#ffffff', '#000000']]) {
    const paint = paintPortal(
      colors.map((hex) => ({ name: hex, hex })),
      null,
    )
    expect(contrastOf(paint.ink, paint.ground)).toBeGreaterThanOrEqual(4.5)
    expect(contrastOf(paint.buttonText, paint.button)).toBeGreaterThanOrEqual(4.5)
  }
})

it.each([
  ['https://youtu.be/dQw4w9WgXcQ', 'https://www.youtube-nocookie.com/embed/dQw4w9WgXcQ'],
  ['https://vimeo.com/76979871', 'https://player.vimeo.com/video/76979871'],
  ['https://films.example/1', undefined],
])('plays %s in a frame', (address, frame) => {
  // An address of an unknown service gives undefined instead of a frame.
  expect(frameOfFilm(address)).toBe(frame)
})
