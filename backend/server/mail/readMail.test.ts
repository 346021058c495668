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
  ['other letters than its type says', 'text/plain;\r\n charset="us-ascii"', 'Blå kopp', 'Blå kopp'],
])('reads a mail with %s', async (_, type, body, text) => {
  const raw = `From: ida@halden.example\r\nSubject: Cups\r\nContent-Type: ${type}\r\n\r\n${body}\r\n`
  const mail = await readMail(new TextEncoder().encode(raw))
  expect([mail.text, mail.attachments]).toEqual([text, []])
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
