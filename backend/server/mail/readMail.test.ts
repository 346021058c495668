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
