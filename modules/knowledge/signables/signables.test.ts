import { expect, it } from 'vitest'
import { fillSignable, openFields, readSignable, type SignableField } from '~/packages/core/knowledge/signableDocument'
import { pageToMarkup } from '~/modules/knowledge/wiki/export/pageMarkup'
import type { PageBlock } from '~/modules/knowledge/wiki/export/pageText'
import { findFields, knownValue, valuesFor, withSignatures } from './fields'

const block = (block_type: string, text: string, more: object = {}, children: PageBlock[] = []): PageBlock => ({
  block_type,
  content: { text, ...more },
  children,
})

/** The words of a document, with its open places in brackets. */
const readOut = (html: string) =>
  readSignable(html).map(({ sign, depth, cells }) =>
    [
      ' '.repeat(depth) + (sign ?? ''),
      cells.map((cell) => cell.map((part) => ('field' in part ? `[${part.field}]` : part.text)).join('')).join(' | '),
    ]
      .filter(Boolean)
      .join(' '),
  )

it('finds the fields of a text, and gives one without a signature a place for it', () => {
  expect(findFields('<p>{{client_name}} and {{ client.city }}, {{client_name}}</p>')).toEqual([
    { id: 'placeholder-0', key: 'client_name', label: 'client name', type: 'text', required: true },
    { id: 'placeholder-1', key: 'client.city', label: 'client city', type: 'text', required: false },
    { id: 'placeholder-signature', key: 'signature', label: 'Signature Block', type: 'signature', required: true },
  ])
  const own = findFields('<p>{{date}} {{signature}}</p>')
  expect(own.map(({ type }) => type)).toEqual(['date', 'signature'])
  expect(withSignatures('<p>{{signature}}</p>', own)).toBe('<p>{{signature}}</p>')
  expect(readOut(fillSignable(withSignatures('<p>Rules</p>', own), own, {}))).toEqual(['Rules', '[signature]'])
})

const field = (key: string, more: Partial<SignableField> = {}): SignableField => ({
  id: key,
  key,
  label: key,
  type: 'text',
  required: false,
  ...more,
})

it.each<[name: string, html: string, fields: SignableField[], values: Record<string, string>, words: string]>([
  ['each place', '{{a}}, {{ a }}', [field('a')], { a: 'Åse' }, 'Åse, Åse'],
  ['its default', '{{a}}!', [field('a', { default: 'you' })], { a: ' ' }, 'you!'],
  ['nothing', 'To {{a}}.', [field('a')], {}, 'To .'],
  ['a place for the recipient', 'To {{a}}.', [field('a', { required: true })], {}, 'To [a].'],
  ['words, not markup', '{{a}}', [field('a')], { a: '<b>5 < 6</b> & {{b}}' }, '<b>5 < 6</b> & {{b}}'],
  ['a value once', '{{a}}{{b}}', [field('a'), field('b')], { a: '{{b}}', b: '!' }, '{{b}}!'],
  ['no signature of others', '{{a}}', [field('a', { type: 'signature' })], { a: 'Maya' }, '[a]'],
  ['a day in words', '{{a}}', [field('a', { type: 'date' })], { a: '2026-03-10' }, '10/03/2026'],
  ['what is no field', '{{a}} {{b}}', [field('a')], { a: '1', b: '2' }, '1 {{b}}'],
])('fills in %s', (_, html, fields, values, words) => {
  expect(readOut(fillSignable(`<p>${html}</p>`, fields, values)).join()).toBe(words)
})

it('reads a page with its lists, tables and formats, in which a field stays whole', () => {
  const html = pageToMarkup([
    block('heading1', 'Kilns & <safety>'),
    block('paragraph', 'I, {{client_name}}, agree', { marks: [{ from: 0, to: 9, kind: 'bold' }] }),
    block('numbered_list', 'Close the gas', {}, [block('bullet_list', 'Slowly')]),
    block('numbered_list', 'Wait'),
    block('table', '', { headers: ['Who', 'When'], rows: [['{{who}}', 'Always']] }),
    block('picture', ''),
    block('divider', ''),
  ])
  const fields = findFields(html)
  const filled = fillSignable(html, fields, { who: 'Bilal' })
  expect(readOut(filled)).toEqual([
    'Kilns & <safety>',
    'I, [client_name], agree',
    '1. Close the gas',
    ' • Slowly',
    '2. Wait',
    'Who | When',
    'Bilal | Always',
    '',
  ])
  expect(openFields(readSignable(filled), fields).map(({ key }) => key)).toEqual(['client_name'])
})

it('draws nothing of what else stands in markup', () => {
  expect(readOut('<img src=x onerror="alert(1)"><script>1</script><p onclick="x">Read</p>')).toEqual(['1', 'Read'])
})

it('knows of a contact what the fields ask for, and lets what is typed hold for all', () => {
  const known = {
    first_name: 'Ingrid',
    last_name: 'Solberg',
    email: 'ingrid@nordhem.example',
    company: { name: 'Nordhem' },
  }
  const keys = ['client_name', 'recipient.email', 'company', 'constructor', 'kiln']
  expect(keys.map((key) => knownValue(key, known))).toEqual([
    'Ingrid Solberg',
    'ingrid@nordhem.example',
    'Nordhem',
    undefined,
    undefined,
  ])
  const fields = [field('client_name'), field('kiln'), field('signature', { type: 'signature' })]
  expect(valuesFor({ known }, fields, { client_name: '', kiln: 'Large' }, false)).toEqual({
    client_name: 'Ingrid Solberg',
    kiln: 'Large',
  })
  expect(valuesFor({ known }, fields, { client_name: '' }, true)).toEqual({ client_name: '', kiln: '' })
})
