import { expect, it } from 'vitest'
import { colorAssetToBrandColors, parseBrandColorList, parseBrandFontList } from './brandEntries'

const pine = { name: 'Pine', hex: '#33483f', usage: 'Text' }

it.each([
  ['a list', [pine, '#b9563a']],
  ['text of an object with a list', JSON.stringify({ colors: [pine, '#b9563a'] })],
  ['terms', { vocabulary_terms: [pine, { value: '#b9563a' }] }],
  ['colours by what they are for', { text: '#33483f', main: { hex: '#b9563a', name: 'Clay' } }],
])('reads colours that are stored as %s', (_form, stored) => {
  const colors = parseBrandColorList(stored)
  expect(colors.map(({ value }) => value)).toEqual(['#33483f', '#b9563a'])
  expect(colors[0]?.tag).toBe('text')
})

it('reads no colours from damaged text', () => expect(parseBrandColorList('{"colors": [')).toEqual([]))

it.each([
  ['a name', 'Lora', ['Lora heading']],
  ['a list', JSON.stringify(['Lora', { family_name: ' Sora ', role: 'Text' }, {}]), ['Lora heading', 'Sora body']],
  ['fonts by what they are for', { body: 'Sora', heading: { fontFamily: 'Lora' } }, ['Lora heading', 'Sora body']],
  ['an object with a list', { font_families: [{ name: 'Lora', weight: 700 }] }, ['Lora heading']],
])('reads typefaces that are stored as %s', (_form, stored, wanted) =>
  expect(parseBrandFontList(stored).map(({ family, role }) => `${family} ${role}`)).toEqual(wanted),
)

it('reads the colours of a colour and of a palette in the library', () => {
  const asset = { id: 'a', name: 'Brand accent', asset_class: 'color', data: { code: '#c8913a' } }
  expect(colorAssetToBrandColors(asset)).toEqual([{ id: 'a', name: 'Brand accent', value: '#c8913a', tag: 'accent' }])
  const colors = [{ hex: '#33483f', usage: 'background' }, { name: 'nothing' }]
  const palette = { ...asset, name: 'Autumn', asset_class: 'color_palette', data: { colors } }
  expect(colorAssetToBrandColors(palette)).toEqual([
    { id: 'a-#33483f', name: 'Autumn', value: '#33483f', tag: 'background' },
  ])
  expect(colorAssetToBrandColors({ ...asset, asset_class: 'image' })).toEqual([])
})

it.each([
  ['Text on light backgrounds', 'text'],
  ['Backgrounds behind text', 'background'],
  ['For buttons and links', 'accent'],
  ['Main text', 'text'],
  ['Brand', 'primary'],
  ['Pink links', 'accent'],
  ['Ground coffee', undefined],
  ['Pink', undefined],
  ['Text and buttons', undefined],
  ['Background color', 'background'],
  ['Paper bags', undefined],
  ['Lines below titles', undefined],
  ['Never as text', undefined],
  ['Texture', undefined],
  ['Für Überschriften', 'text'],
  ['Hintergrundfarbe', 'background'],
  ['Texte sur fond clair', undefined],
  ['Nicht für Text', undefined],
  ['Основной текст', 'text'],
  ['按钮颜色', 'accent'],
  ['Hovedfarge', 'primary'],
])('reads in “%s” what a colour is for', (usage, role) =>
  expect(parseBrandColorList([{ hex: '#33483f', usage }])[0]?.tag).toBe(role),
)
