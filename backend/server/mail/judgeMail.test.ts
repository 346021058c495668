import { expect, it } from 'vitest'
import { isBulkMail, isProven, isUnwanted } from './judgeMail'

it.each<[string, Record<string, string[]>, string, boolean]>([
  ['a person', { 'auto-submitted': ['No'], 'list-id': [''] }, 'ingrid@nordhem.example', false],
  ['a newsletter', { 'list-unsubscribe': ['', '<https://news.example>'] }, 'kari@news.example', true],
  ['an automatic answer', { precedence: ['Auto_Reply'] }, 'kari@news.example', true],
  ['a machine', {}, 'No-Reply+7@shop.example', true],
  ['somebody called News', {}, 'newsome@shop.example', false],
])('tells whether %s has written', (_, headers, sender, isBulk) => {
  expect(isBulkMail(headers, sender)).toBe(isBulk)
})

const rules = { spam_threshold: 5, phishing_threshold: 5, block_attachment_types: ['exe'], scan_urls: true }
const plain = { headers: {}, html: '', fileNames: [], isForged: false }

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
  ['a failed proof of the sender', { headers: { 'authentication-results': ['mx; dmarc=fail'] } }, true],
])('judges mail with %s', (_, suspect, isSpam) => {
  expect(isUnwanted({ ...plain, ...suspect }, rules)).toBe(isSpam)
})

it.each([
  ['its own key', ['mx; dkim=pass (2048-bit; ok) header.d=kiln.example header.s=a', 'mx; spf=none'], true],
  ['its own server', ['mx; dkim=none; spf=pass smtp.mailfrom="a@post.Kiln.example"'], true],
  ['the key of another', ['mx; dkim=pass header.d=notkiln.example; spf=pass smtp.mailfrom=a@evil.example'], false],
  ['words of the sender', ['mx; dkim=none', 'evil; dkim=pass header.d=kiln.example'], false],
  ['nothing', [], false],
])('takes a mail with %s for one of the domain or not', (_, results, expected) => {
  expect(isProven({ 'authentication-results': results }, 'kiln.example')).toBe(expected)
})
