/*
 * Checks the pure helpers around forms: new fields, colours, styles, the embed snippet, the answer
 * table and the short form of an answer. The cases need no database; the snippet test alone
 * replaces a global, the location.
 */
import { expect, it, vi } from 'vitest'
import { defaultUploadPolicy, uploadLimits } from '~/packages/core/forms/uploadPolicy'
import { answerTable } from './answerTable'
import { colorParts } from './builder/styleSections'
import { answersInShort, buildEmbedSnippet, newField } from './forms'
import { buildContainerStyle, buildFieldCssVariables, buildWrapperStyle } from '~/packages/core/forms/formStyles'

it('gives new fields a key of their own, and a form no more files than it may have', () => {
  const first = newField('hidden', [])!
  // The first hidden field takes utm_source; once that key is in use, the next falls back to
  // hidden.
  expect([first.key, newField('hidden', [first])?.key]).toEqual(['utm_source', 'hidden'])
  expect(newField('email', [])).toMatchObject({ label: 'New Email field', required: false, width: 'full' })
  const file = newField('file', [])!
  expect(file).toMatchObject({ label: 'File upload', fileConfig: defaultUploadPolicy })
  // The list already holds as many file fields as allowed, so one more is refused with undefined.
  expect(
    newField(
      'file',
      Array.from({ length: uploadLimits.maxFileFieldsPerForm }, () => file),
    ),
  ).toBeUndefined()
})

// The opacity is a rounded percentage: the last two digits of #33483f80 are 128 of 255, hence 50.
// A value that cannot be read, such as a colour name, gives opaque white.
it.each([
  ['', '#ffffff', 100],
  ['transparent', '#ffffff', 0],
  ['rgba(51, 72, 63, .5)', '#33483f', 50],
  ['rgb(51,72,63)', '#33483f', 100],
  ['#33483f80', '#33483f', 50],
  ['red', '#ffffff', 100],
])('reads the colour “%s”', (value, hex, opacity) => {
  expect(colorParts(value)).toEqual({ hex, opacity })
})

it('draws a form as it was styled, and lets no value out of its place', () => {
  expect(buildWrapperStyle({ wrapperAlignment: 'right' })).toMatchObject({ marginLeft: 'auto', marginRight: undefined })
  expect(buildContainerStyle({ padding: '8px', fontFamily: '__inherit__', containerBorderWidth: '1px' })).toMatchObject(
    {
      padding: '8px',
      fontFamily: undefined,
      borderStyle: 'solid',
    },
  )
  // A background must be a colour; a url() would make the visitor's browser load something, so it
  // is dropped.
  expect(buildContainerStyle({ backgroundColor: 'url(https://spy.example)' }).backgroundColor).toBeUndefined()
  const variables = buildFieldCssVariables({ inputFontSize: '12px', labelColor: 'red;}' })
  // toEqual passes over undefined properties, so this shows that labelColor left no value behind.
  // The gap has a default, and the max() keeps small input text at 16px.
  expect(variables).toEqual({ '--af-input-size': 'max(16px, 12px)', '--af-field-gap': '16px' })
})

it('writes a snippet in which a name stays a name', () => {
  // The address expected below starts with this origin.
  vi.stubGlobal('location', { origin: 'https://zorvex.example' })
  const snippet = buildEmbedSnippet({
    name: 'Ask "us"</iframe>',
    slug: 'ask-us',
    styling: { wrapperMaxWidth: '600px' },
  })
  expect(snippet).toContain('title="Ask &quot;us&quot;&lt;/iframe&gt;"')
  expect(snippet).toContain('src="https://zorvex.example/form/ask-us?embed=1"')
  expect(snippet).toContain(';max-width:600px;margin:0 auto"')
})

it('writes answers as a table, also to questions that the form no longer asks', () => {
  const answers = [
    { created_at: '2026-12-04T12:00:00Z', data: { name: 'Zoé', meal: 'Meat', guest: true } },
    { created_at: '2026-12-03T12:00:00Z', data: { name: 'Jürg', wine: 'Red\nWhite' } },
  ]
  const questions = [
    { key: 'name', label: 'Your name' },
    { key: 'meal', label: 'Meal' },
    { key: 'guest', label: '' },
    { key: 'name', label: 'Name' },
    { key: 'wine', label: 'Wine' },
    { key: 'never', label: 'Never answered' },
  ]
  const [heads, ...rows] = answerTable(answers, questions, { sentAt: 'Sent', yes: 'Yes' })
  // The first label of a repeated key wins, an empty label gives way to the key, and a question
  // without answers gets no column.
  expect(heads).toEqual(['Sent', 'Your name', 'Meal', 'guest', 'Wine'])
  // The first cell, the time of sending, is cut off here and not compared.
  expect(rows.map((row) => row.slice(1))).toEqual([
    ['Zoé', 'Meat', 'Yes', ''],
    ['Jürg', '', '', 'Red, White'],
  ])
})

// In the first case the sender's name is left out and the choices are joined. In the second the
// textarea wins over a longer choice, and the hidden field is not told.
it.each([
  [{ who: 'Zoé', comes: 'Non', menu: 'Sans viande\nSans sucre' }, 'Non · Sans viande, Sans sucre'],
  [{ who: 'Zoé', comes: 'Oui, je viens', note: 'À bientôt', from: 'a long address of an ad' }, 'À bientôt'],
])('says in short what somebody has sent: %o', (data, said) => {
  const fields = [
    { type: 'text', key: 'who' },
    { type: 'select', key: 'comes' },
    { type: 'multiselect', key: 'menu' },
    { type: 'textarea', key: 'note' },
    { type: 'hidden', key: 'from' },
  ] as const
  expect(answersInShort({ data, sender_name: 'Zoé', sender_email: null }, [...fields], 'fr')).toBe(said)
})
