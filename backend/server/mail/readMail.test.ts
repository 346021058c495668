import { expect, it } from 'vitest'
import { readMail } from './readMail'

it.each([
  ['a zero byte', 'text/plain; charset=utf-8', 'Hel\0lo', 'Hello'],
  ['a type that says only "text"', 'text', 'Hello', 'Hello'],
  ['other letters than its type says', 'text/plain;\r\n charset="us-ascii"', 'Blå kopp', 'Blå kopp'],
])('reads a mail with %s', async (_, type, body, text) => {
  const raw = `From: ida@halden.example\r\nSubject: Cups\r\nContent-Type: ${type}\r\n\r\n${body}\r\n`
  const mail = await readMail(new TextEncoder().encode(raw))
  expect([mail.text, mail.attachments]).toEqual([text, []])
})
