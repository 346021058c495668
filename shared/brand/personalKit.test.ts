import { expect, it } from 'vitest'
import { snippetText } from './assets/snippetText'
import { colorGroupsOf, personalKitOf } from './personalKit'

const groups = (colors: object) =>
  colorGroupsOf(personalKitOf({ name: 'Mine', data: JSON.parse(JSON.stringify({ colors })) }, 'My Colors'), 'My Colors')

it('offers the plain colours of a person, palette by palette', () => {
  const [pine, sky] = [{ hex: '#33483F' }, { type: 'gradient', hex: '#31558c', stops: [] }]
  expect(groups({ colors: [pine, sky] })).toEqual([{ id: 'my-colors', name: 'My Colors', colors: ['#33483f'] }])
  expect(groups({ colors: [], palettes: [] })).toEqual([])
  expect(groups({ colors: [pine], palettes: [{ id: 'a', name: 'Sky', colors: [sky] }] })).toEqual([])
})

it.each([
  [{ html: '<p>Hello&NBSP;world</p>' }, 'Hello world'],
  [{ html: '<b>Oak &amp; ash</b>' }, 'Oak & ash'],
  [
    { content: [{ children: [{ text: 'One ' }, { text: 'line', bold: true }] }, { children: [{ text: 'Two' }] }] },
    'One line\nTwo',
  ],
  [{ plainText: ' Plain ' }, 'Plain'],
  [{}, ''],
])('reads what a saved text says', (data, words) => expect(snippetText({ data })).toBe(words))
