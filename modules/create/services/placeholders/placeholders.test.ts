import { expect, it } from 'vitest'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { detectSmartPlaceholders, detectTextPlaceholders } from './detectSmartPlaceholders'
import { fillElement } from '~/shared/editor/placeholders/fillElement'
import { matchLibraryFields } from './matchLibraryFields'
import { describeElementContent, groupPlaceholderBindings, placeholderBindings } from './placeholderBindings'
import { replaceHtmlText } from '~/shared/editor/placeholders/replaceHtmlText'

const words = (text: string, fields: Partial<CanvasElement> = {}): CanvasElement => ({
  id: text,
  type: 'text',
  text,
  ...fields,
})
const page = (...elements: CanvasElement[]): DesignPage => ({
  id: 'p',
  name: 'Front',
  width: 600,
  height: 900,
  elements,
})

it.each([
  ['keeps what was bold, and a space between', '<b>Your</b> name', 'Anna Berg', '<b>Anna</b> Berg'],
  [
    'shares words by length',
    '<i>One</i><b> two four</b>',
    'Dear Anna Maria Berg',
    '<i>Dear</i><b> Anna Maria Berg</b>',
  ],
  [
    'keeps the look of words that are still there',
    'Come and see our <b>new</b> glazes',
    'Come and see all our new bowls, plates',
    'Come and see all our <b>new</b> bowls, plates',
  ],
  ['puts no space at the start of a line', '<div>One</div><div>two</div>', 'A B', '<div>A</div><div>B</div>'],
  ['fills the first of several empty places', '<b></b><i> </i><u> </u>', 'Anna', '<b></b><i>Anna</i><u></u>'],
  [
    'never makes markup of a value',
    '<b>Name</b>',
    '<img src=x onerror=alert(1)>',
    '<b>&lt;img src=x onerror=alert(1)&gt;</b>',
  ],
  ['nor where there was none', 'Name', 'A & <B>', 'A &amp; &lt;B&gt;'],
])('replaces a text: %s', (_, html, text, expected) => {
  expect(replaceHtmlText(html, text)).toBe(expected)
})

it('fills tags within a sentence, also where the markup changes within one', () => {
  const richText = 'Dear <b>{{first_</b><i>name}}</i>, bring {{thing}} &amp; {{other}}'
  const content = [{ text: 'Dear {{first_name}}, ' }, { text: 'bring {{thing}} & {{other}}', fontWeight: '700' }]
  const text = 'Dear {{first_name}}, bring {{thing}} & {{other}}'
  const filled = fillElement(
    { id: 'a', type: 'text', text, richText, content },
    { values: { first_name: 'Åse <3', thing: '' } },
  )
  expect(filled).toMatchObject({
    text: 'Dear Åse <3, bring  & {{other}}',
    richText: 'Dear <b>Åse &lt;3</b><i></i>, bring  &amp; {{other}}',
    content: [{ text: 'Dear Åse <3, ' }, { text: 'bring  & {{other}}', fontWeight: '700' }],
  })
})

it('fills each kind of element, and hides frames that stay empty', () => {
  const fill = (element: Partial<CanvasElement>, value: string) =>
    fillElement(
      { id: 'a', type: 'text', mergeTag: 'x', ...element },
      { values: { x: value }, mediaAt: () => ({ url: 'copy', storageKey: 'key' }) },
    )
  const picture = { type: 'image' as const, imageSrc: 'old', imageStorageKey: 'old' }
  expect(fill(picture, 'https://a.example/1.png')).toMatchObject({ imageSrc: 'copy', imageStorageKey: 'key' })
  expect(fill(picture, ' ')).toMatchObject({ visible: false, imageStorageKey: undefined })
  expect(fill({ text: 'Name' }, '')).toMatchObject({ text: '' })
  const ground = { type: 'rectangle' as const, mergeField: 'fill', fill: '#000000' }
  expect(fill(ground, 'rgb(255, 0, 0)').fill).toBe('#ff0000')
  expect(fill(ground, 'no colour').fill).toBe('#000000')
  expect(fill({ type: 'qrcode' }, 'https://a.example').svgContent).toContain('<path')
  const same = words('Name', { mergeTag: 'x', mergeExclude: true })
  expect(fillElement(same, { values: { x: 'Anna' } })).toBe(same)
})

it('proposes names, prices, empty pictures and what changes from page to page', () => {
  const at = { x: 101, y: 200, width: 300, height: 40 }
  const pages = [
    page(words('Ask Anna Berg, Kari Lie, Ole Moe or Per Dal', { name: 'Contacts' }), words('One', at), {
      id: 'slot',
      type: 'image',
    }),
    page(
      words('Two', { ...at, x: 104 }),
      words('{{first_name}} 290 kr', { y: 500 }),
      words('290 kr', { locked: true }),
    ),
  ]
  const { suggestions, stats } = detectSmartPlaceholders(pages)
  expect(suggestions.map(({ category, confidence }) => `${category} ${confidence}`)).toEqual([
    'repeated_text 82',
    'empty_image 80',
    'proper_noun 55',
  ])
  expect(stats).toEqual({ elementsScanned: 5, elementsSkipped: 1, suggestionsFound: 3 })
  expect(detectSmartPlaceholders(pages, { minConfidence: 60 }).suggestions).toHaveLength(2)
  // Rows of a list have the same places, each within its group.
  const rows = [page(words('Soup', at), words('Fish', at)), page(words('Cake', at))]
  expect(detectSmartPlaceholders(rows).suggestions).toEqual([])
  const names = detectTextPlaceholders(pages[0]!.elements[0]!, 0).filter(({ category }) => category === 'proper_noun')
  expect(names.map(({ suggestedTag }) => suggestedTag)).toEqual(['name', 'name_2', 'name_3'])
  const [price] = detectTextPlaceholders(words('Entry 290 kr'), 0)
  expect(price).toMatchObject({ category: 'money', suggestedTag: 'price', reason: 'Detected price: "290 kr"' })
})

it.each([
  ['Cone 6, matt', []],
  ['Halden Ceramics\npost@halden.example', ['email']],
  ['Anna Berg\nanna.berg@halden.example', ['email', 'name']],
  ['Halden Ceramics\nceramics@halden.example', ['email']],
  ['Serves 4, 2000 Calories', []],
  ['Lindenallee 4, 12345 Berlin', ['address']],
  ['30/40/50, version 1.2.34', []],
  ['From 12.03.27', ['date']],
  ['ISBN 978-82-02-12345-6', []],
  ['Ovnsgata 4, 0556 Oslo', ['address']],
  ['12 cups, High Street 7', ['address']],
  ['Spring 2026 Collection', []],
])('is sure what is filled in “%s”', (text, tags) => {
  const { suggestions } = detectSmartPlaceholders([page(words(text))], { minConfidence: 80 })
  expect(suggestions.map(({ suggestedTag }) => suggestedTag)).toEqual(tags)
})

it('looks through two thousand elements at once', () => {
  const elements = Array.from({ length: 2000 }, (_, at) =>
    words(`Anna Berg, Ovnsgata ${at}, 0150 Oslo, anna${at}@a.example`, { id: `${at}` }),
  )
  const timed = () => {
    const start = performance.now()
    detectSmartPlaceholders([page(...elements)])
    return performance.now() - start
  }
  // It takes 100 ms, and what else the machine does adds to it. A pattern that tries too much would take minutes.
  expect(Math.min(...Array.from({ length: 5 }, timed))).toBeLessThan(3000)
})

it('ties each field of the workspace to one element, and says which ones are sure', () => {
  const field = (name: string, variableKey: string) => ({ name, variableKey, isProfileField: false })
  const element = (elementId: string, name: string, elementKind = 'text') => ({ elementId, elementKind, name })
  const fields = [
    field('Full name', 'full_name'),
    field('Role', 'role'),
    { ...field('Ground', 'ground'), kind: 'color' as const },
  ]
  const matches = matchLibraryFields(
    [element('1', 'Name'), element('2', 'Full name'), element('3', 'Job title'), element('4', 'Ground', 'shape')],
    fields,
  )
  expect(matches.map(({ elementId, variableKey, tier }) => [elementId, variableKey, tier])).toEqual([
    ['2', 'full_name', 'auto'],
    ['4', 'ground', 'auto'],
    ['3', 'role', 'auto'],
  ])
  expect(matches[1]).toMatchObject({ shapeMergeField: 'fill', reason: 'Matched "Ground" to library field "Ground"' })
  expect(matchLibraryFields([element('1', 'Name')], fields, { autoThreshold: 95 })[0]?.tier).toBe('review')
})

it('gathers what is filled in an element in one entry', () => {
  const text = 'Dear {{first_name}} {{last_name}}'
  const elements = [words(text, { mergeTag: 'greeting' }), words('{{role}}'), words('As it is')]
  const entries = groupPlaceholderBindings(
    placeholderBindings([page(...elements)], ({ text: said }) => (said === '{{role}}' ? 'Fixed' : undefined)),
  )
  expect(entries).toHaveLength(2)
  expect(entries[0]).toMatchObject({
    isImplicit: true,
    isSubstringPartial: true,
    elementType: 'text',
    restricted: false,
  })
  expect(entries[0]?.explicitTags.map(({ tag, substring }) => [tag, substring])).toEqual([
    ['first_name', '{{first_name}}'],
    ['last_name', '{{last_name}}'],
  ])
  expect(entries[1]).toMatchObject({ isSubstringPartial: false, restrictionReason: 'Fixed' })
})

it.each([
  [{ type: 'text', text: 'a'.repeat(61) }, `${'a'.repeat(60)}...`],
  [{ type: 'text', text: '  ' }, 'Empty text'],
  [{ type: 'image', imageSrc: 'https://a.example/a' }, 'Has image'],
  [{ type: 'image', imageSrc: 'https://a.example/maya.png?token=1' }, 'maya.png'],
  [{ type: 'logo' }, ''],
  [{ type: 'video', youtubeVideoId: '1' }, 'YouTube video'],
] as const)('describes %j', (element, expected) => {
  expect(describeElementContent({ id: 'a', ...element })).toBe(expected)
})
