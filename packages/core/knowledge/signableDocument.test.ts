import { expect, it } from 'vitest'
import { fillSignable, openFields, readSignable, type SignableField } from './signableDocument'

/** The words of a document, with its open places in brackets. */
const readOut = (html: string) =>
  readSignable(html).map(({ sign, depth, cells }) => {
    const words = cells.map((cell) => cell.map((part) => ('field' in part ? `[${part.field}]` : part.text)).join(''))
    return `${' '.repeat(depth)}${sign ? `${sign} ` : ''}${words.join(' | ')}`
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
  ['a name of words', '{{ Kiln &amp; oven }}', [field('Kiln & oven')], { 'Kiln & oven': '3' }, '3'],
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

it('draws nothing of what else stands in markup', () => {
  expect(readOut('<img src=x onerror="alert(1)"><script>1</script><p onclick="x">Read</p>')).toEqual(['1', 'Read'])
})

it('reads lists, tables and formats, and names what is still to be filled in', () => {
  const html = `<h1>Kilns &amp; <em>safety</em></h1><ol><li>Close the gas<ul><li>Slowly</li></ul></li><li><p>Wait</p><p>Ten minutes</p></li></ol>
<ul><li data-checked="true">Gloves</li><li data-checked="false">Apron</li></ul>
<table><tr><th>Who</th><th>When</th></tr><tr><td>{{who}}</td><td>Always</td></tr></table><hr>{{client_name}}`
  const fields = [field('client_name', { required: true }), field('who', { required: true })]
  expect(readOut(fillSignable(html, fields, { who: 'Bilal' }))).toEqual([
    'Kilns & safety',
    '1. Close the gas',
    ' • Slowly',
    '2. Wait\nTen minutes',
    '[x] Gloves',
    '[ ] Apron',
    'Who | When',
    'Bilal | Always',
    '',
    '[client_name]',
  ])
  const open = openFields(readSignable(fillSignable(html, fields, {})), fields)
  expect(open.map(({ key }) => key)).toEqual(['who', 'client_name'])
})
