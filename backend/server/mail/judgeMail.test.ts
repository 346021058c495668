import { expect, it } from 'vitest'
import { findingsIn, isAwayNote, isBulkMail, isProven, isUnwanted, judgeMail } from './judgeMail'
import { textOf } from '~/packages/core/markup/textOf'

it.each<[string, Record<string, string[]>, string, boolean]>([
  ['a person', { 'auto-submitted': ['No'], 'list-id': [''] }, 'ingrid@nordhem.example', false],
  ['a newsletter', { 'list-unsubscribe': ['', '<https://news.example>'] }, 'kari@news.example', true],
  ['an automatic answer', { precedence: ['Auto_Reply'] }, 'kari@news.example', true],
  ['a machine', {}, 'No-Reply+7@shop.example', true],
  ['somebody called News', {}, 'newsome@shop.example', false],
])('tells whether %s has written', (_, headers, sender, isBulk) => {
  expect(isBulkMail(headers, sender)).toBe(isBulk)
})

it('shows in front what came back, and no other mail of machines', () => {
  const returned = {
    'content-type': ['multipart/report; report-type=delivery-status'],
    'auto-submitted': ['auto-replied'],
  }
  const judged = [returned, { 'auto-submitted': ['auto-replied'] }].map((headers) =>
    judgeMail(headers, 'postmaster@kiln.example', false),
  )
  expect(judged.map(({ focused, wants_reply }) => [focused, wants_reply])).toEqual([
    [true, false],
    [false, false],
  ])
})

const rules = { spam_threshold: 5, phishing_threshold: 5, block_attachment_types: ['exe'], scan_urls: true }
const plain = { headers: {}, findings: [], html: '', fileNames: [], isForged: false }

it.each([
  [
    'an honest link',
    { html: '<a href="https://www.bank.example/a">bank.example</a> <a href="https://a.example">Read on</a>' },
    false,
  ],
  [
    'a link that shows another address',
    { html: '<a href="https://bank.example.evil.example">https://bank.example</a>' },
    true,
  ],
  ['a program', { fileNames: ['Invoice.pdf.EXE'] }, true],
  ['our own name from outside', { isForged: true }, true],
  ['a failed proof of the sender', { findings: ['dmarc=fail'] }, true],
])('judges mail with %s', (_, suspect, isSpam) => {
  expect(isUnwanted({ ...plain, ...suspect }, rules)).toBe(isSpam)
})

const finding = (value: string) => ({ key: 'Authentication-Results', value })
const receipt = { key: 'received', value: 'from anywhere' }

it.each([
  ['its own key', [finding('mx 1; dkim=pass (2048-bit; ok) header.d=kiln.example header.s=a'), receipt], true],
  ['its own server', [finding('MX; dkim=none; spf=pass smtp.mailfrom="a@post.Kiln.example"'), receipt], true],
  [
    'the key of another',
    [finding('mx; dkim=pass header.d=notkiln.example; spf=pass smtp.mailfrom=a@evil.example'), receipt],
    false,
  ],
  ['words of another server', [finding('evil; dkim=pass header.d=kiln.example'), receipt], false],
  ['words of the sender', [receipt, finding('mx; dkim=pass header.d=kiln.example')], false],
  ['words that no server received', [finding('mx; dkim=pass header.d=kiln.example')], false],
])('takes a mail with %s for one of the domain or not', (_, headers, expected) => {
  expect(isProven(findingsIn(headers, 'mx'), 'kiln.example')).toBe(expected)
  expect(isProven(findingsIn(headers), 'kiln.example')).toBe(false)
})

it.each(['<', '<style', '<a href="x">', '<a href=', '<br ', ' \n', '&', '<a href="https://a.example">a.b.'])(
  'reads a long mail of nothing but "%s" in a moment',
  (piece) => {
    const html = piece.repeat(600_000 / piece.length)
    const start = performance.now()
    textOf(html)
    isUnwanted({ ...plain, html }, rules)
    expect(performance.now() - start).toBeLessThan(2000)
  },
)

it('reads what a mail says, without its styles', () => {
  const html = '<style>p { color: red }</style><p>Four &lt; six</p> <div>Kiln<br>Oslo</div><script>1'
  expect(textOf(html)).toBe('Four < six\n\nKiln\nOslo\n1')
})

it('knows what mailboxes answer while their owner is away, in other languages, too', () => {
  const notes = [
    'Out of office',
    '自動応答: 休業',
    '【自動返信】',
    'Réponse automatique : Bonjour',
    'Автоответ: отпуск',
  ]
  expect(notes.filter((subject) => !isAwayNote(subject))).toEqual([])
  expect(['Re: 店が開きました', 'Absence de livraison', 'Office chairs'].filter(isAwayNote)).toEqual([])
})
