import { expect, it } from 'vitest'
import { wordsToFind } from './wordsToFind'
import { designRequest, detectTemplateCategory, isRightKind, matchTemplateForPrompt } from './matchTemplate'
import { extractExplicitContent } from './requestWords'
import { buildStyleGuidance, detectStyleIntent } from './styleIntent'
import { classifyTemplateLayout, colorToneDescriptors, templateToSignature, tonesOfDesign } from './templateSignature'

const day = 86_400_000
const ago = (days: number) => new Date(Date.now() - days * day).toISOString()
const template = (name: string, category: string, more = {}) => ({ id: name, name, category, tags: null, ...more })

it.each([
  [`Poster for the spring fair with the headline 'New glazes'`, { headline: 'New glazes', subject: null }],
  [`Poster with the title: Aiko's mugs, and a moon`, { headline: `Aiko's mugs` }],
  [`A card that says 'Aiko's mugs'`, { quoted: `Aiko's mugs`, headline: null }],
  ['Plakat med overskriften «Nye glasurer»', { headline: 'Nye glasurer' }],
  [
    'A flyer for Halden Ceramics with a tagline of "Made by hand"',
    { subject: 'Halden Ceramics', description: 'Made by hand' },
  ],
  ['Poster like "Spring market"', { quoted: null }],
  ['Plakat som «Vårmarked» med ordene «Åpen dag»', { quoted: 'Åpen dag' }],
  ['A story for Instagram', { subject: null, hasExplicitContent: false }],
  [`Don't use Anna's photo`, { hasExplicitContent: false }],
])('takes out of %j what has to stand there word for word', (request, found) => {
  expect(extractExplicitContent(request)).toMatchObject(found)
})

it('knows the kind of design by its longest word, and who asks for one', () => {
  expect(detectTemplateCategory('An invitation with a menu card')).toMatchObject({ matchedKeyword: 'invitation' })
  for (const asked of ['Poster for the fair', 'Lag en plakat', 'I need a small menu for Saturday'])
    expect(designRequest(asked), asked).toBeTruthy()
  for (const other of [
    'Make the poster darker',
    'Translate this menu',
    'What is on the menu?',
    'Menu prices in bold',
    'Blue',
  ])
    expect(designRequest(other), other).toBeNull()
})

it('finds the template that fits, and never one for being new alone', () => {
  const menu = template('Havn menu card', 'Menus', { updated_at: ago(300) })
  const card = template('Business card', 'Cards', { updated_at: ago(0) })
  expect(matchTemplateForPrompt('Menu for the harbour', [card, menu])).toMatchObject({ template: menu })
  const poster = matchTemplateForPrompt('Poster for the fair', [card])
  expect(poster).toMatchObject({ confidence: 0.5 })
  expect(poster && isRightKind(poster)).toBe(false)
  expect(matchTemplateForPrompt('Menu for us', [card])).toBeNull()
  const fair = template('Spring fair', 'Posters', { updated_at: ago(300) })
  const other = template('Open studio', 'Posters', { updated_at: ago(1) })
  expect(matchTemplateForPrompt('Poster for the spring fair', [other, fair])).toMatchObject({ template: fair })
})

it('reads a look out of colours, places and words', () => {
  expect([['#000000'], ['#ff0000'], ['#808080'], ['red']].map(colorToneDescriptors)).toEqual([
    ['dark'],
    ['warm'],
    ['green', 'cool'],
    [],
  ])
  // White and grey are neither warm nor cool.
  expect([['#FFFFFF', '#B9563A', '#14171F'], ['#14171F', '#808080'], []].map(tonesOfDesign)).toEqual([
    ['light', 'warm'],
    ['dark'],
    [],
  ])
  const text = (x: number) => ({ id: `${x}`, type: 'text' as const, x, width: 100 })
  expect(classifyTemplateLayout([text(450), { id: 'p', type: 'image' }], 1000, 9)).toBe('centered-hero')
  expect(classifyTemplateLayout([text(0), text(800)], 1000, 9)).toBe('split-left')
  const market = templateToSignature({
    ...template('Spring market', 'Posters'),
    width: 10,
    height: 20,
    colors_used: ['#B9563A'],
  })
  const intent = detectStyleIntent('A menu like our Spring market', [market])
  expect(intent).toMatchObject({ likeReference: 'Spring market', matchedSignatures: [market] })
  expect(intent && buildStyleGuidance(intent)).toContain('  "Spring market" (10×20)\n    Colors: #B9563A\n    Layout:')
  expect(detectStyleIntent('En meny som vår Spring market', [])?.likeReference).toBe('Spring market')
  for (const other of ['I would like a poster', 'Plakat som viser en ovn'])
    expect(detectStyleIntent(other, [market]), other).toBeNull()
})

it('looks for what a wish says, in both languages, and leaves the last word open while somebody types', () => {
  expect(wordsToFind('We need a plakat for the autumn kiln ')).toEqual([
    expect.stringMatching(/^poster .*\|plakat /),
    expect.stringContaining('høst '),
    'kiln',
  ])
  expect(wordsToFind('Sal')).toEqual(['sal'])
  expect(wordsToFind('sale')).toEqual([expect.stringMatching(/^sale\|.*\|salg /)])
  expect(wordsToFind('for the')).toEqual(['for', 'the'])
})
