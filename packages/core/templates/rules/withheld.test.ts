import { expect, it } from 'vitest'
import { filmKind, storedFilm } from './filmParts'
import { siteKind, sitePage } from './siteParts'
import { designKind, type StoredDesign, type StoredElement, type StoredPage } from './storedDesign'
import { withheld } from './withheld'

const text = (id: string, words: string, more: object = {}) => ({
  id,
  type: 'text',
  text: words,
  x: 10,
  y: 10,
  ...more,
})
const photo: StoredElement = { id: 'photo', type: 'image', imageStorageKey: 'a.png', imageSrc: '/a?old', x: 0, y: 90 }
const seal: StoredElement = { id: 'seal', type: 'circle', x: 5, y: 5, parentId: 'both' }
const both: StoredElement = { id: 'both', type: 'group', x: 50, y: 50, children: ['seal'] }
const priceList = (price: string, more: object = {}, rows: object[][] = []) => {
  const head = [{ text: 'Price', backgroundColor: '#f1f5f9' }]
  return {
    tableConfig: { cells: [head, [{ text: price }], ...rows], headerRow: true, borderColor: '#cbd5e1', ...more },
  }
}
const table: StoredElement = { id: 'table', type: 'table', x: 0, y: 0, ...priceList('4.90') }
const front: StoredPage = {
  id: 'front',
  width: 100,
  elements: [text('name', 'Ida'), text('law', 'Org. 912'), text('mail', 'you@kiln.example'), photo, both, seal, table],
}
const designMetadata = {
  template_permission: { locked: true },
  element_permissions: {
    name: { text_editContent: 'allow', dictionary: { list: ['Ida', 'Bo'] } },
    law: { dictionary: { list: ['Org. 913'] } },
    mail: { text_editContent: 'allow', email: true },
    table: { table_editContent: 'allow' },
    photo: { image_editContent: 'deny', source: { list: ['a.png', 'b.png', 'c.png'] } },
  },
}

/** The design with other fields of an element, or of the page. */
function changed(id: string, fields: object): StoredDesign {
  const elements = front.elements?.map((element) => (element.id === id ? { ...element, ...fields } : element))
  return { designMetadata, pages: [id === 'front' ? { ...front, ...fields } : { ...front, elements }] }
}

it.each<[what: string, id: string, fields: object, refused: string | undefined]>([
  ['its header', 'front', { headerText: 'Sale' }, 'Header and footer'],
  ['the name of a page', 'front', { name: 'First' }, undefined],
  ['a listed picture', 'photo', { imageStorageKey: 'c.png' }, undefined],
  ['a picture that is not listed', 'photo', { imageStorageKey: 'd.png' }, 'Content'],
  ['the address of the same file', 'photo', { imageSrc: '/a?new' }, undefined],
  ['a listed text', 'law', { text: 'Org. 913' }, undefined],
  ['a text that is not listed', 'law', { text: 'Org. 1' }, 'Content'],
  ['words that only their markup shows', 'law', { richText: '<div>Org. 1</div>' }, 'Content'],
  ['another colour of single words', 'name', { richText: '<span style="color: red">Ida</span>' }, 'Color'],
  ['words that fit no rule', 'mail', { text: 'Kiln' }, 'Write an email address'],
  ['words that fit', 'mail', { text: 'ida@kiln.example' }, undefined],
  ['letters that only fit the words', 'name', { fontSize: 12, fittedSize: { from: 16, to: 12 } }, undefined],
  ['another full size for letters', 'name', { fittedSize: { from: 90, to: 16 } }, 'Text size'],
  ['a price in a table', 'table', priceList('5.40'), undefined],
  ['one more row', 'table', priceList('4.90', {}, [[{ text: '2.50' }]]), undefined],
  ['other lines of a table', 'table', priceList('4.90', { borderColor: '#ff69b4' }), 'Color'],
  ['a table without its header', 'table', priceList('4.90', { headerRow: false }), 'Color'],
  ['the place of a group', 'both', { x: 80 }, 'Place'],
])('knows what a locked design allows of %s', (_, id, fields, refused) => {
  const [before, after] = [changed('', {}), changed(id, fields)]
  expect(withheld(before, after, designKind(before, after))[0]?.words.english).toBe(refused)
})

it('holds a copy to the rules of what it was made of, and all to those that were there', () => {
  const copy = { ...photo, id: 'copy', metadata: { ruledAs: 'photo' } }
  const before = { designMetadata, pages: [{ ...front, elements: [copy] }] }
  const after = { designMetadata, pages: [{ ...front, elements: [{ ...copy, imageStorageKey: 'd.png' }] }] }
  expect(withheld(before, after, designKind(before, after))).toMatchObject([{ words: { english: 'Content' } }])
  const freed = { ...before, designMetadata: {} }
  expect(withheld(before, freed, designKind(before, freed))).not.toEqual([])
})

it('keeps the pieces of a clip as locked as it was, also as the film lies in its file', () => {
  const logo = { id: 'b', ruledAs: 'a', type: 'text', text: 'Halden', startTime: 0, duration: 9 }
  const rules = { defaults: {}, clipOverrides: [{ clipId: 'a', overrides: { content: false } }] }
  const film = (clip: object) => storedFilm({ tracks: [{ id: 't', clips: [{ ...logo, ...clip }] }] })
  const refused = (clip: object) => withheld(film({}), film(clip), filmKind(rules)).map(({ words }) => words.english)
  expect(refused({ text: 'Other' })).toEqual(['Edit content'])
  expect(refused({ ruledAs: undefined })).toEqual(['Edit content'])
  expect(refused({ color: '#ffffff' })).toEqual([])
})

it('takes what stands beside the content of slides, and their time, for no change', () => {
  const flags = { transform: false, timing: false }
  const rules = { defaults: { text: flags }, clipOverrides: [] }
  const place = { x: 5, y: 5, width: 50, height: 20, rotation: 0 }
  const film = (content: object, more: object = {}, first: object[] = []) => {
    const words = { id: 'words', type: 'text', ...place, ...more, content }
    return storedFilm({ slides: [...first, { id: 's', duration: 5000, elements: [words] }] })
  }
  const refused = (after: ReturnType<typeof film>) => withheld(film({}), after, filmKind(rules)).length
  const opened = { startTime: 4000, duration: 5000, transform: { ...place, scaleX: 1, scaleY: 1 } }
  expect(refused(film(opened, {}, [{ id: 'new', duration: 4000, elements: [] }]))).toBe(0)
  expect(refused(film(opened, { x: 30 }))).toBe(1)
})

const page = (headline: string, picture = '<img data-ph="picture" src="/a.png">') =>
  `<div><h1 data-ph="headline"><b>${headline}</b></h1>${picture}<p>Open daily</p></div>`

it.each<[what: string, markup: string, refused: string | undefined]>([
  ['a headline that fits', page('Plates'), undefined],
  ['one that is too long', page('Plates for long evenings'), 'At most {{most}} characters; there are {{length}}'],
  ['another picture', page('Cups', '<img data-ph="picture" src="/b.png">'), 'Content'],
  ['no picture', page('Cups', ''), 'Deleting'],
  ['a picture that is no field any more', page('Cups', '<img src="/a.png">'), 'Rules'],
  ['a headline that is none', page('Cups').replace(' data-ph="headline"', ''), 'Rules'],
  [
    'another headline in its place that is none',
    page('Plates for long evenings').replace(' data-ph="headline"', ''),
    'Rules',
  ],
  [
    'words that are no field any more, nor its picture',
    '<div><h1>Plates</h1><img src="/b.png"><p>Open daily</p></div>',
    'Rules',
  ],
  ['other words beside them', page('Cups').replace('daily', 'now'), undefined],
  ['a page of another template', '<h1 data-ph="other">Hello</h1>', undefined],
])('knows of a site what its template says of %s', (_, markup, refused) => {
  const rules = {
    elements: { headline: { character_number: { max: 10 } }, picture: { editContent: 'deny', delete: 'deny' } },
  }
  const [before, after] = [page('Cups'), markup].map((one) => [sitePage('home', one)])
  expect(withheld(before!, after!, siteKind(rules, before!, after!))[0]?.words.english).toBe(refused)
})
