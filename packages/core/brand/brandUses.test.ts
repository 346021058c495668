import { expect, it } from 'vitest'
import { applyBrandChange, type BrandChange, brandUses } from './brandUses'

const readMarkup = (markup: string) => markup.replace(/<[^>]+>/g, '')
const change = <Content>(content: Content, wish: BrandChange) => applyBrandChange(content, wish, readMarkup)

it.each([
  ['a fill', { fill: '#2643a1' }, { fill: '#0A7F5A' }],
  ['a short form', { fill: '#abc' }, { fill: '#112233' }],
  ['what shines through', { shadow: { color: '#2643A180' } }, { shadow: { color: '#0A7F5A80' } }],
  ['a mixed colour', { stroke: 'rgba(38, 67, 161, 0.5)' }, { stroke: 'rgba(10, 127, 90, 0.5)' }],
  [
    'a gradient',
    { fill: 'linear-gradient(90deg, #2643A1 0%, #fff 100%)' },
    { fill: 'linear-gradient(90deg, #0A7F5A 0%, #fff 100%)' },
  ],
  [
    'marked words',
    { richText: '<p>#2643a1 <b style="color: #2643a1">Cobalt</b></p>' },
    { richText: '<p>#2643a1 <b style="color: #0A7F5A">Cobalt</b></p>' },
  ],
  [
    'a drawing',
    { svgContent: '<path fill="#2643a1" mask="url(#abc)"/><use href="#abc"/>' },
    { svgContent: '<path fill="#0A7F5A" mask="url(#abc)"/><use href="#abc"/>' },
  ],
  ['words alone', { text: '#2643a1', imageSrc: 'a.png#2643a1' }, { text: '#2643a1', imageSrc: 'a.png#2643a1' }],
])('changes a colour in %s', (_name, before, after) => {
  expect(change(before, { colors: { '#2643A1': '#0A7F5A', '#AABBCC': '#112233' } })).toEqual(after)
})

it('swaps two colours, and gives back untouched content as it is', () => {
  const page = { elements: [{ fill: '#2643A1' }, { fill: '#D95F43' }, { fill: '#000000' }] }
  const swapped = change(page, { colors: { '#2643A1': '#D95F43', '#D95F43': '#2643A1' } })
  expect(swapped).toEqual({ elements: [{ fill: '#D95F43' }, { fill: '#2643A1' }, { fill: '#000000' }] })
  expect(change(page, { colors: { '#123456': '#654321' } })).toBe(page)
})

it('gives a saved text its new words only where nobody has written in it', () => {
  const text = { brandAssetId: 'care', brandAssetSnapshot: 'Fire\nslowly', richText: '<p>Fire</p> <p>slowly</p>' }
  const own = { ...text, richText: '<p>Fire very slowly</p>' }
  const [followed, kept] = change([text, own], { texts: { care: 'Fire gently' } })
  expect(followed).toEqual({ brandAssetId: 'care', brandAssetSnapshot: 'Fire gently', text: 'Fire gently' })
  expect(kept).toBe(own)
})

it('replaces a typeface by its whole name, whatever stands in for it', () => {
  const texts = [
    { fontFamily: "'lora', serif" },
    { fontFamily: 'Lora Display' },
    { richText: '<span style="font-family: &quot;Lora&quot;, serif">Lora</span>' },
  ]
  expect(change(texts, { fonts: { Lora: 'Work Sans' } })).toEqual([
    { fontFamily: "'Work Sans', serif" },
    { fontFamily: 'Lora Display' },
    { richText: '<span style="font-family: &quot;Work Sans&quot;, serif">Lora</span>' },
  ])
})

it('lists what a design shows of the brand and the library', () => {
  const content = {
    pages: [
      {
        background: '#fff',
        elements: [
          { fontFamily: 'Lora', brandAssetId: 'a1' },
          { fill: 'rgb(38, 67, 161)', imageStorageKey: 'maya/vase.jpg' },
        ],
      },
    ],
    picture: { src: 'http://here/storage/v1/object/public/brand-assets/w/logo.svg?v=2' },
  }
  expect(brandUses(content).toSorted()).toEqual([
    'asset:a1',
    'color:#2643A1',
    'color:#FFFFFF',
    'file:maya/vase.jpg',
    'file:w/logo.svg',
    'font:lora',
  ])
})
