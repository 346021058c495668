/*
 * Checks two small text helpers: the messages shown while an answer is drafted, and the age given
 * to a piece of news.
 */
import { expect, it } from 'vitest'
import { translations } from '~/packages/core/translations'
import { thinkingMessagesFor } from './thinkingMessages'
import { formatWhatsNewAge } from './whatsNew'

it.each([
  ['how do I invite a member to my team', ['Checking your team…']],
  ['which integrations do we have', ['Looking at your integrations…']],
  ['colors', []],
  [
    'Email a contact about the design',
    ['Looking at your customers…', 'Looking at your design tools…', 'Checking your email setup…'],
  ],
])('says what it looks at for "%s"', (question, topics) => {
  const said = thinkingMessagesFor(question).map(({ english }) => english)
  expect(said).toEqual(['Thinking…', ...topics, 'Drafting an answer…'])
})

// The edges matter here: 34 days are still 4 weeks (34 / 7 = 4.86, cut down), and one day more
// counts in months.
it.each([
  [-1, 'Today'],
  [1, 'Yesterday'],
  [6, '6 days ago'],
  [8, '1w ago'],
  [34, '4w ago'],
  [35, '1mo ago'],
  [70, '2mo ago'],
])('tells the age of news from %s days ago', (days, age) => {
  const now = new Date('2026-05-14T12:00:00Z')
  // The extra second puts the time just past the full day; with -1 it lies in the future.
  const time = new Date(now.getTime() - days * 24 * 3600_000 - 1000).toISOString()
  expect(formatWhatsNewAge(translations.t, time, now)).toBe(age)
  expect(formatWhatsNewAge(translations.t, null, now)).toBeUndefined()
})
