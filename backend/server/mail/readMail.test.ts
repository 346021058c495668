import { expect, it } from 'vitest'
import { plainPartOf } from './plainPart'
import { readMail } from './readMail'

it.each([
  ['a zero byte', 'text/plain; charset=utf-8', 'Hel\0lo', 'Hello'],
  ['a type that says only "text"', 'text', 'Hello', 'Hello'],
  [
    'letters by their names',
    'text/html',
    'Gr&uuml;&szlig;e &ndash; 5&#160;&euro; &amp;euro; &lt;b&gt;',
    'Grüße – 5 € &euro; <b>',
  ],
  [
    'what older western programs write',
    'text/plain; charset=windows-1252\r\nContent-Transfer-Encoding: quoted-printable',
    'The bowl is =805 =96 I=92m in',
    'The bowl is €5 – I’m in',
  ],
  ['other letters than its type says', 'text/plain;\r\n charset="us-ascii"', 'Blå kopp', 'Blå kopp'],
])('reads a mail with %s', async (_, type, body, text) => {
  const raw = `From: ida@halden.example\r\nSubject: Cups\r\nContent-Type: ${type}\r\n\r\n${body}\r\n`
  const mail = await readMail(new TextEncoder().encode(raw))
  expect([mail.text, mail.attachments]).toEqual([text, []])
})

it('reads the texts of a mail whose parts say wrong things of themselves', async () => {
  const part = (head: string, body: string) => `--cut\r\n${head}\r\n\r\n${body}\r\n`
  const coded = Buffer.from('<p>Hello &amp; welcome</p>').toString('base64')
  const raw = `Subject: Cups\r\nContent-Type: multipart/alternative; boundary="cut"\r\n\r\n${[
    part('Content-Type: text/plain\r\nContent-Transfer-Encoding: base64', 'Hello and welcome, Ida'),
    part('Content-Type: <html>; charset=utf-8\r\nContent-Transfer-Encoding: base64', coded),
  ].join('')}--cut--\r\n`
  const { text, html, attachments } = await readMail(new TextEncoder().encode(raw))
  expect([text, html?.trim(), attachments]).toEqual(['Hello and welcome, Ida', '<p>Hello &amp; welcome</p>', []])
})

it.each([
  [
    'whole',
    'The cups are ready, Ida',
    [
      'MIIBCQYJKoZIhvcNAQcCoIH7MIH4AgEBMQ0wCwYJYIZIAWUDBAIBMFMGCSqGSIb3DQEHAaBGBERDb250ZW50LVR5cGU6IHRleHQv',
      'cGxhaW47IGNoYXJzZXQ9dXRmLTgNCg0KVGhlIGN1cHMgYXJlIHJlYWR5LCBJZGENCjGBjjCBiwIBATAkMAwxCjAIBgNVBAMMAUkC',
      'FG9MQ3TNxfjJVX1SDCXFa0Pcbu9WMAsGCWCGSAFlAwQCATAKBggqhkjOPQQDAgRHMEUCID9cfn+XEt/DCGYRSVuRWSFySJRssIui',
      'ow8tzQxyErvsAiEAoVh1zAw9Y8EzGYWwCcYiPiNeudwSsZ91Btpmp+KsAaw=',
    ],
  ],
  [
    'in pieces',
    'The cups are ready, Ida',
    [
      'MIAGCSqGSIb3DQEHAqCAMIACAQExDTALBglghkgBZQMEAgEwgAYJKoZIhvcNAQcBoIAkgAREQ29udGVudC1UeXBlOiB0ZXh0L3Bs',
      'YWluOyBjaGFyc2V0PXV0Zi04DQoNClRoZSBjdXBzIGFyZSByZWFkeSwgSWRhDQoAAAAAAAAxgY0wgYoCAQEwJDAMMQowCAYDVQQD',
      'DAFJAhRvTEN0zcX4yVV9UgwlxWtD3G7vVjALBglghkgBZQMEAgEwCgYIKoZIzj0EAwIERjBEAiAIiiwRJwZKmZR3nHNnzaCLLU7l',
      'WebVM6xT2qY2NCtv+AIgUfKMbaSlJ3aB83pmtEPLVD8iurzaHd23m9vRc18kEvEAAAAAAAA=',
    ],
  ],
  ['cut off', '', ['MIIBCQYJKoZIhvcNAQcCoIH7MIH4AgEBMQ0w']],
])('reads the text of a mail that was signed %s', async (_, text, lines) => {
  const type = 'application/pkcs7-mime; smime-type=signed-data; name=smime.p7m'
  const raw = `Subject: Cups\r\nContent-Type: ${type}\r\nContent-Transfer-Encoding: base64\r\n\r\n${lines.join('\r\n')}\r\n`
  const mail = await readMail(new TextEncoder().encode(raw))
  expect([mail.subject, mail.text, mail.attachments.map(({ name }) => name)]).toEqual([
    'Cups',
    text,
    text ? [] : ['smime.p7m'],
  ])
})

it('gives an invitation without a name one that calendars open', async () => {
  const raw = 'Content-Type: text/calendar; method=REQUEST\r\n\r\nBEGIN:VCALENDAR\r\nEND:VCALENDAR\r\n'
  const { attachments } = await readMail(new TextEncoder().encode(raw))
  expect(attachments.map(({ name }) => name)).toEqual(['attachment-1.ics'])
})

it.each([
  [
    '<p>Choose a time <a href="https://halden.example/t?a=1&amp;b=2">here</a></p>',
    'Choose a time here: https://halden.example/t?a=1&b=2',
  ],
  ['<a href="https://www.halden.example/"><b>halden.example</b></a>', 'halden.example'],
  ['<a href="mailto:ida@halden.example?subject=Cups">ida@halden.example</a>', 'ida@halden.example'],
  ['<a href="tel:+4790000000">+47 900 00 000</a>', '+47 900 00 000'],
  ['<a href="https://halden.example/map"><img src="cid:map"></a>', 'https://halden.example/map'],
])('says without markup where a link leads: %s', (html, text) => {
  expect(plainPartOf(html)).toBe(text)
})
