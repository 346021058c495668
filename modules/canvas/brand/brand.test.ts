import { expect, it } from 'vitest'
import type { BrandKit, BrandTypographyStyle } from '~/shared/brand/brandKits'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { applyBrandKitToPages } from './applyBrandKit'
import { type BrandLogo, classifyLogoType, pickLogoForBackground } from '~/shared/brand/brandLogos'
import { applyBrandTypography, collectBrandTypographyUpdates, nearestTextStyle } from './brandTypography'

const heading = { fontFamily: 'Funnel Display', fontWeight: '700', fontSize: 88, lineHeight: 1.04 }
const kit: BrandKit = { id: 'kiln', name: 'Kiln', is_default: true, colors: [], fonts: [], texts: { h1: heading } }
const words = (id: string, more: Partial<CanvasElement>): CanvasElement => ({
  id,
  type: 'text',
  text: id,
  x: 0,
  y: 0,
  width: 60,
  height: 20,
  fontSize: 30,
  ...more,
})
const pageOf = (elements: CanvasElement[], more: Partial<DesignPage> = {}): DesignPage => ({
  id: 'page',
  name: 'Page',
  width: 100,
  height: 100,
  elements,
  ...more,
})

it('changes the texts that follow a style, once, and leaves alone what somebody has set otherwise', () => {
  const follows = {
    brandKitId: 'kiln',
    brandTypographyKey: 'h1',
    brandTypographySnapshot: { ...heading, fontSize: 72 },
  }
  const elements = [
    words('follows', { ...heading, fontSize: 72, ...follows }),
    words('larger by hand', { ...heading, fontSize: 120, ...follows }),
    words('of another kit', { fontSize: 10, ...follows, brandKitId: 'shop' }),
    { ...words('no text', follows), type: 'rectangle' as const },
  ]
  const updates = collectBrandTypographyUpdates([pageOf(elements)], kit)
  expect(updates).toEqual([{ id: 'follows', updates: { fontSize: 88, brandTypographySnapshot: heading } }])
  const after = elements.map((element) => ({ ...element, ...updates.find(({ id }) => id === element.id)?.updates }))
  expect(collectBrandTypographyUpdates([pageOf(after)], kit)).toEqual([])
  expect(collectBrandTypographyUpdates([pageOf(elements)], { ...kit, texts: null })).toEqual([])
})

it('finds the nearest text style, and gives a finished text all of it but the size', () => {
  const styles = [48, 32, 16].map((fontSize): BrandTypographyStyle => ({ key: 'body', fontSize, lineHeight: 1.2 }))
  expect(nearestTextStyle(18, undefined, styles)?.fontSize).toBe(16)
  const unsized: BrandTypographyStyle[] = [{ key: 'caption' }, { key: 'h2' }]
  expect([nearestTextStyle(30, 400, unsized)?.key, nearestTextStyle(14, 400, unsized)?.key]).toEqual(['h2', 'caption'])
  const look = applyBrandTypography(words('large', { fontSize: 112 }), { fonts: [], textStyles: styles })
  expect(look).toEqual({ lineHeight: 1.2 })
  const fonts = [
    { family: 'Funnel Display', role: 'heading' },
    { family: 'Golos Text', role: 'body' },
  ]
  const familyFor = (more: Partial<CanvasElement>) =>
    applyBrandTypography(words('x', more), { fonts, textStyles: [] }).fontFamily
  expect(familyFor({ fontFamily: 'Sora', fontSize: 14, fontWeight: 'bold' })).toBe('Funnel Display')
  expect(familyFor({ fontFamily: 'Sora', fontSize: 14 })).toBe('Golos Text')
  expect(familyFor({ fontFamily: 'golos text' })).toBeUndefined()
})

it('gives pages the colours of the brand, and leaves texts on photos and the grounds of later pages', () => {
  const photo: CanvasElement = { id: 'photo', type: 'image', x: 0, y: 0, width: 60, height: 40, imageSrc: '/shelf.jpg' }
  const elements = [
    photo,
    words('on the photo', { fill: '#ffee00' }),
    words('note', { y: 70, fill: '#9a9a9a' }),
    { id: 'box', type: 'rectangle' as const, x: 70, y: 10, width: 20, height: 20, fill: '#2266cc' },
  ]
  const colors = [
    { value: '#31558c', role: 'primary' },
    { value: '#ecdcc6', role: 'background' },
  ]
  const background = { type: 'color' as const, color: '#ffffff' }
  const pages = [pageOf(elements, { background }), pageOf(elements, { id: 'second', background })]
  const [first, second] = applyBrandKitToPages(pages, { colors, fonts: [], textStyles: [], logos: [] })
  expect([first?.background?.color, second?.background?.color]).toEqual(['#ecdcc6', '#ffffff'])
  expect(first?.elements.map(({ fill }) => fill)).toEqual([undefined, '#ffee00', '#31558c', '#31558c'])
})

it('puts the logo of the brand in the place of another, of which nothing stays to be brought back', () => {
  const old: CanvasElement = { id: 'sign', type: 'logo', imageSrc: '/old.png', cutOutOf: { imageSrc: '/older.png' } }
  const logo: BrandLogo = {
    id: 'kiln',
    name: 'Kiln',
    url: '/kiln.png',
    suits: 'light',
    hasBackground: false,
    logoType: 'icon',
  }
  const [page] = applyBrandKitToPages([pageOf([old])], { colors: [], fonts: [], textStyles: [], logos: [logo] })
  expect(page?.elements[0]).toMatchObject({ imageSrc: '/kiln.png', cutOutOf: undefined })
})

it.each([
  [['wordmark'], 'Kiln', 'wordmark'],
  [[], 'Halden mark', 'icon'],
  [['horizontal', 'icon'], 'Kiln', 'icon'],
  [['Stacked'], 'Kiln', 'full'],
  [[], 'Kiln', 'unknown'],
])('takes a logo tagged %j and called "%s" for: %s', (tags, name, type) =>
  expect(classifyLogoType(tags, name)).toBe(type),
)

it('picks the logo that can be seen on a ground', () => {
  const logo = (id: string, suits: 'light' | 'dark', hasBackground = false): BrandLogo => {
    return { id, name: id, url: id, suits, hasBackground, logoType: 'unknown' }
  }
  const logos = [logo('tile', 'light', true), logo('pine', 'light'), logo('chalk', 'dark')]
  const picked = (ground?: string) => pickLogoForBackground(logos, ground)?.id
  expect([picked('#f4ead9'), picked('#33483f'), picked()]).toEqual(['pine', 'chalk', 'pine'])
  expect(pickLogoForBackground([], '#ffffff')).toBeUndefined()
})
