import { expect, it } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { StoredPage } from './design'
import { clipPathToBorderRadius, normalizeImageClipRadii } from './imageClipRadii'
import {
  cacheLegacySvgPages,
  convertLegacySvgPages,
  getCachedLegacySvgPages,
  pagesOfReferences,
} from './legacySvgPages'
import { normalizePages } from './normalizePages'
import { convertPlainTexts } from './plainTexts'
import { readSvgIntrinsicSize } from './sourcePxPerInch'

const page = (name: string, more = {}): StoredPage => ({
  id: name,
  name,
  width: 100,
  height: 50,
  elements: [],
  ...more,
})
const drawing = (text: string) => `<svg viewBox="0 0 100 50"><title>${text}</title></svg>`
const picture: CanvasElement = { id: 'i', type: 'image', width: 100, height: 50 }

it('gives ids where they are missing, and leaves good pages the very same', () => {
  const good = [page('a', { elements: [picture] })]
  expect(normalizePages(good)).toBe(good)
  expect(normalizeImageClipRadii(good)).toBe(good)
  const stored = JSON.parse('[{"name":"b"},{"id":"c","elements":[{"id":"","type":"text"},null]}]')
  const [first, second] = normalizePages<StoredPage>(stored)
  expect(first).toEqual({ id: expect.stringMatching(/.{36}/), name: 'b', elements: [] })
  expect(second?.elements).toEqual([{ id: expect.stringMatching(/.{36}/), type: 'text' }, null])
})

it('turns texts that are one string into lines with their looks and signs', () => {
  const runs = [{ text: 'Pine\nSa', color: '#ff0000' }, { text: 'nd' }]
  const old = { id: 't', type: 'text' as const, content: 'Pine\nSand', contentRuns: runs, lineBullets: [true, false] }
  const [converted] = convertPlainTexts([page('a', { elements: [old] })])
  expect(converted?.elements[0]).toMatchObject({
    text: 'Pine\nSand',
    richText: '<div><span style="color: #ff0000">Pine</span></div><div><span style="color: #ff0000">Sa</span>nd</div>',
    listType: 'bullet',
    lineBullets: [true, false],
  })
  const good = page('b', { elements: [{ ...picture, type: 'text', text: 'Pine' }] })
  expect(convertPlainTexts([good])[0]).toBe(good)
})

const curves = 'M8 0H92C96.4 0 100 3.6 100 8V42C100 46.4 96.4 50 92 50H8C3.6 50 0 46.4 0 42V8C0 3.6 3.6 0 8 0Z'

it.each([
  [curves, [8, 8, 8, 8]],
  ['m10,0 h90 v40 a10,10 0 0 1 -10,10 h-90 v-40 a10 10 0 0110-10z', [10, 0, 10, 0]],
  ['M0 0H100V50H0Z', [0, 0, 0, 0]],
  ['M50 0L100 50H0Z', undefined],
  ['M0 0H100V50H50Z', undefined],
  ['M0 0H80V50H0Z', undefined],
  ['M0 0H100V50H0ZM20 20H40V40H20Z', undefined],
])('reads the corners of the clip path %s', (d, corners) => {
  const element = clipPathToBorderRadius({ ...picture, clipPath: { d } })
  const { borderRadiusTopLeft, borderRadiusTopRight, borderRadiusBottomRight, borderRadiusBottomLeft } = element
  const found = [borderRadiusTopLeft, borderRadiusTopRight, borderRadiusBottomRight, borderRadiusBottomLeft]
  expect(element.clipPath ? undefined : found).toEqual(corners)
  expect(element.borderRadius).toBe(corners && Math.max(...corners))
})

it('draws older pages from their own drawing, and never from that of another page', () => {
  const titles = (pages: StoredPage[]) =>
    pages.map(({ elements }) => /<title>(.*?)</.exec(elements[0]?.svgContent ?? '')?.[1])
  const pages = [page('1', { elements: [picture] }), page('2'), page('3'), page('4', { svg: drawing('own') })]
  const legacy_svg_pages = [
    { page_num: 3, svg_content: drawing('three') },
    { page_num: 2, svg: drawing('two') },
  ]
  expect(titles(convertLegacySvgPages(pages, { legacy_svg_pages }))).toEqual([undefined, 'two', 'three', 'own'])
  expect(convertLegacySvgPages(pages.slice(0, 1), { legacy_svg_pages })[0]).toBe(pages[0])
})

it('keeps the drawings of the 24 designs opened last', () => {
  const content = { legacy_svg_pages: [{ page_num: 1, svg: drawing('one') }] }
  for (let count = 0; count < 24; count++) cacheLegacySvgPages(`design ${count}`, content)
  cacheLegacySvgPages('design 0', content)
  cacheLegacySvgPages('one more', content)
  expect(getCachedLegacySvgPages('design 1')).toEqual({})
  expect(getCachedLegacySvgPages('design 0')).toEqual(content)
  cacheLegacySvgPages('design 0', { pages: [] })
  expect(getCachedLegacySvgPages('design 0')).toEqual({})
})

it.each([
  ['<SVG width="120" height=\'40px\' viewBox="0 0 1 1">', { width: 120, height: 40 }],
  ['<svg width="100%" stroke-width="2" height="40" viewBox="0 0 595, 842">', { width: 595, height: 842 }],
  ['<svg width="10mm" height="5mm">', null],
  [undefined, null],
])('reads the size of %s', (svg, size) => {
  expect(readSvgIntrinsicSize(svg)).toEqual(size)
})

it('reads pages that only refer to drawings, in their order and with their own sizes', () => {
  const drawing = (box: string) => `<svg ${box}><g class="element textarea"><text>Mug</text></g></svg>`
  const references = [
    { id: 'b', page_number: 2, content_ref: drawing('viewBox="0 0 595 842"') },
    { id: 'gone', page_number: 3, content_ref: '' },
    { id: 'a', page_number: 1, content_ref: drawing('') },
  ]
  expect(pagesOfReferences(references, { width: 559, height: 794 })).toMatchObject([
    { id: 'a', name: 'Page 1', width: 559, height: 794, svg: expect.stringContaining('Mug') },
    { id: 'b', name: 'Page 2', width: 595, height: 842 },
  ])
  const today = [{ id: 'p1', name: 'Front', width: 10, height: 10, elements: [] }]
  expect(pagesOfReferences(today, { width: 1, height: 1 })).toBe(today)
})
