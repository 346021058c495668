import { describe, expect, it } from 'vitest'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import type { NewElement } from '~/shared/drawing/page/element'
import { composeByRule, type ComposedBrand, type ComposedWish } from './composeByRule'
import { readCompositions } from './composeByAi'
import { composedPage } from './composedPage'
import { compositionLayouts, type CompositionPreview } from './compositionPreview'
import { analyzeDesignPrompt, contentTypes } from './designPrompt'

/** Letters of one width, as no browser lays them out here. */
const line = ({ text = '', fontSize = 16 }: NewElement) => text.length * fontSize * 0.6
const measure = {
  line,
  height: (element: NewElement) =>
    Math.ceil(line(element) / (element.width ?? 1)) * (element.fontSize ?? 16) * (element.lineHeight ?? 1.2),
}

const preview: CompositionPreview = {
  layout: 'bold',
  headline: 'Autumn sale',
  subheadline: 'Ida Halden Berg',
  cta: 'Shop now',
  typography: { headlineFont: 'Funnel Display', bodyFont: 'Golos Text' },
  colorScheme: {
    background: '#33483f',
    text: '#f3e6d0',
    textSecondary: '#f3e6d0',
    accent: '#dd7440',
    ctaBackground: '#dd7440',
    ctaText: '#000000',
  },
}
const square = { width: 1080, height: 1080 }
const drawn = (change: Partial<CompositionPreview>, size = square) =>
  composedPage({ ...preview, ...change }, size, measure).elements
const endOf = ({ y = 0, height = 0 }: NewElement) => y + height
const wordsOf = (elements: NewElement[]) => elements.flatMap(({ type, text }) => (type === 'text' ? (text ?? '') : []))

const brand: ComposedBrand = {
  company: 'Halden Ceramics',
  colors: ['#33483f', '#f3e6d0', '#dd7440'],
  fonts: { heading: 'Funnel Display', body: 'Golos Text' },
  logos: [],
}
const wishFor = (words: string): ComposedWish => {
  const { contentType, purpose } = analyzeDesignPrompt(words)
  return { words, contentType: contentType ?? contentTypes[0]!, purpose }
}

it.each([
  ['Instagram post for the autumn sale', 'instagramPost', 'sale', 'high'],
  ['An instagram story', 'story', undefined, 'medium'],
  ['A POSTER', 'poster', undefined, 'medium'],
  ['A post for the workshop', 'instagramPost', 'event', 'low'],
  // Both are six letters long, and posters come first.
  ['banner, poster', 'banner', undefined, 'medium'],
  ['   ', undefined, undefined, 'low'],
])('understands "%s"', (words, type, purpose, confidence) => {
  const found = analyzeDesignPrompt(words)
  expect([found.contentType?.id, found.purpose?.id, found.confidence]).toEqual([type, purpose, confidence])
})

it('keeps the words that say something, as they were written', () => {
  expect(analyzeDesignPrompt(' Big  sale, at  IDA').keywords).toEqual(['big', 'sale,', 'ida'])
})

describe('a composition as a page', () => {
  const sizes = [square, { width: 1080, height: 1920 }, { width: 1200, height: 628 }, { width: 321, height: 208 }]
  const long = 'Everything that left the kiln in the long and rainy autumn of this year, at half its price'

  it.each(compositionLayouts)('has room for all words of "%s" on every format', (layout) => {
    for (const { width, height } of sizes)
      for (const headline of ['Sale', long]) {
        const texts = drawn({ layout, headline }, { width, height }).filter(({ type }) => type === 'text')
        expect(wordsOf(texts).join(' ')).toContain(headline)
        for (const { x = 0, y = 0, text, ...size } of texts) {
          const place = [x, y, x + (size.width ?? 0) <= width + 1, y + (size.height ?? 0) <= height + 1]
          expect(place, `${text} on ${width} × ${height}`).toEqual([expect.any(Number), expect.any(Number), true, true])
          expect(Math.min(x, y)).toBeGreaterThanOrEqual(-1)
        }
      }
  })

  it.each(compositionLayouts)('lays nothing over the words of "%s"', (layout) => {
    const social = { handle: 'halden', hashtags: ['glaze'], showSwipeIndicator: true }
    const decorations = [{ type: 'badge', position: 'top-right' }]
    const texts = drawn({ layout, headline: long, decorations, social }, { width: 1080, height: 1920 }).filter(
      ({ type }) => type === 'text',
    )
    const over = texts.filter(({ text }) => ['NEW', '@halden', '#glaze', 'See More'].includes(text ?? ''))
    expect(over).toHaveLength(4)
    const [first, last = 0] = [endOf(over[0]!), over[1]?.y]
    for (const text of texts.filter((one) => !over.includes(one))) {
      expect(text.y, text.text).toBeGreaterThanOrEqual(first)
      expect(endOf(text), text.text).toBeLessThanOrEqual(last)
    }
  })

  it('draws elements with places of their own in the place of all else, the highest last', () => {
    const box = { type: 'rectangle', x: 50, y: 0, width: 10, height: 10 } as const
    const elements = drawn({ elements: [{ ...box, id: 'high', zIndex: 2 }, box, { ...box, id: 'low', zIndex: -1 }] })
    expect(elements.map(({ id, x }) => [id, x])).toEqual([
      ['low', 540],
      ['element-1', 540],
      ['high', 540],
    ])
  })

  it('says what was left out by what is there', () => {
    expect(wordsOf(drawn({ layout: 'testimonial' }))).toEqual(expect.arrayContaining(['Ida Halden Berg', 'IH']))
    const nobody = drawn({ layout: 'testimonial', subheadline: undefined })
    expect(wordsOf(nobody)).toEqual(expect.arrayContaining(['Happy Customer', 'HC']))
    expect(wordsOf(drawn({ layout: 'stat-highlight' }))).toContain('Autumn sale')
    expect(wordsOf(drawn({ layout: 'of tomorrow' }))).toEqual(wordsOf(drawn({ layout: 'ai-composition' })))
  })

  it('lays decorations and what networks show over it', () => {
    const badge = { type: 'badge', position: 'middle' }
    const social = { handle: 'halden', hashtags: ['##glaze', 'b', 'c', 'd', 'e', 'f'], showSwipeIndicator: true }
    const elements = drawn({ decorations: [badge, { type: 'shape', position: 'top-left', content: 'cloud' }], social })
    expect(wordsOf(elements).slice(-7)).toEqual(['@halden', '#glaze', '#b', '#c', '#d', 'See More', 'NEW'])
    expect(elements.at(-2)).toMatchObject({ type: 'rectangle', x: 0, y: 0 })
    expect(elements.filter(({ animation }) => animation)).toHaveLength(2)
  })
})

it.each([
  ['Instagram post for the autumn sale', 'Autumn sale'],
  ['We need a new poster for our spring fair', 'Spring fair'],
  ['We are opening a café on Friday', 'We are opening a café on Friday'],
  ['Lag en plakat om høstsalget', 'Høstsalget'],
  ['Flyer: "Second hand, first choice"', 'Second hand, first choice'],
  ['Sale, Instagram, Post, Playful', 'Sale'],
  ['banner', 'Halden Ceramics'],
])('takes from "%s" what the design is about', (words, headline) => {
  const story = contentTypes.find(({ id }) => id === 'story')!
  const wish = wishFor(words)
  const made = [wish, { ...wish, contentType: story }].map((one) => composeByRule(one, brand)[0]?.headline)
  expect(made).toEqual([headline, headline])
})

it('makes three different designs from words and brand alone', () => {
  const all = composeByRule(wishFor('instagram post for the autumn sale'), brand)
  expect(new Set(all.map(({ layout }) => layout)).size).toBe(3)
  for (const { headline, colorScheme: colors, decorations, typography } of all) {
    expect([headline, decorations?.[0]?.content, typography.headlineFont]).toEqual([
      'Autumn sale',
      'OFFER',
      'Funnel Display',
    ])
    expect(contrastOf(colors.text, colors.background)).toBeGreaterThanOrEqual(4.5)
    expect(contrastOf(colors.ctaText, colors.ctaBackground)).toBeGreaterThanOrEqual(4.5)
  }
  const [story] = composeByRule(wishFor('Story: "Glazes are back"'), { ...brand, colors: [] })
  expect(story).toMatchObject({
    layout: 'story-native',
    headline: 'Glazes are back',
    social: { handle: 'haldenceramics' },
  })
})

it('leaves out the ground of a logo that a company does not have', () => {
  const logo = { url: 'https://files.example/logo.svg' }
  const discs = (change: Partial<CompositionPreview>) =>
    drawn({ layout: 'split-left', ...change }).filter(({ type }) => type === 'circle' || type === 'logo').length
  expect([discs({ logo }), discs({})]).toEqual([2, 0])
})

it('draws of an answer only what can be drawn and read', () => {
  const own = { layout: 'bold', headline: 'Sale', background: '#123456', headlineSize: 'huge', subheadline: 7 }
  const text = { type: 'text', x: 10, y: 10, width: 50, height: 10, text: 'Hi', color: '#33483f' }
  const free = { layout: 'ai-composition', headline: 'Sale', background: '#33483f', elements: [text] }
  const compositions = [own, own, { layout: 'spiral', headline: 'No' }, { layout: 'minimal' }, free]
  const read = readCompositions(`Here: ${JSON.stringify({ compositions })}`, wishFor('A sale'), brand)
  expect(read.map(({ layout }) => layout)).toEqual(['bold', 'ai-composition'])
  expect(read[0]).toMatchObject({ subheadline: undefined, colorScheme: { background: '#33483f' } })
  expect(contrastOf(read[1]?.elements?.[0]?.color ?? '', '#33483f')).toBeGreaterThanOrEqual(4.5)
})
