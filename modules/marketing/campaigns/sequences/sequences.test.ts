/*
 * Pins the scores of the spam check, the reading of drafted sequences and their prompt, the
 * display of waits, and the order in which a sequence's problems are reported. Most cases are
 * table rows whose first entry completes the test's title. The validation rows lay small changes
 * over one sequence that is ready to be activated, so each expected problem comes from that row
 * alone.
 */
import { describe, expect, it } from 'vitest'
import { checkSpamTriggers } from '~/packages/core/marketing/checkSpamTriggers'
import { buildNurturePrompt, parseNurtureSequence } from './draftSequence'
import { delayOf, newStep, validateSequence, type Sequence, type SequenceStatus, type Step } from './sequences'

const words = 'We are open on Thursdays, and the coffee is ready from nine in the morning.'
const phrases = '<p>Act now, buy now, order now, earn money</p>'
const link = '<a href="https://halden.example">Look</a>'

// Each row holds a title, a subject, a body and the expected score. The pair of 140 and 141 signs
// marks the exact edge at which a long subject begins to cost a point.
it.each([
  ['shouting and signs alone', 'COME AND SEE!!!', `<p>${words}</p>`, 4],
  ['140 signs', 'a'.repeat(140), words, 0],
  ['141 signs', 'a'.repeat(141), words, 1],
  ['four phrases count as three', 'Hello', phrases, 9],
  ['freedom is no phrase', 'Freedom', words, 0],
  ['links with hardly a text', 'Hello', link.repeat(3), 3],
  ['links and no text', 'Hello', '<a href="x"></a>'.repeat(60), 5],
  ['a picture alone', 'Hello', '<img src="x">', 0],
  ['nothing', '', '', 2],
  ['a bare address', 'Hello', `<a href="HTTP://10.0.0.1/x">${words}</a>`, 3],
])('weighs %s', (_, subject, html, score) => {
  // Blocking begins at 8, so of these rows only the one with four phrases, at 9, is blocked.
  expect(checkSpamTriggers({ subject, html })).toMatchObject({ score, block: score >= 8 })
})

describe('a drafted sequence', () => {
  // Wraps the steps in a sentence and a fenced block, so each case also proves that the JSON is
  // found inside other text.
  const read = (steps: unknown[]) =>
    parseNurtureSequence(`Here:\n\`\`\`json\n${JSON.stringify({ steps })}\n\`\`\``).steps
  it('keeps what is a mail, with its wait', () => {
    const mails = read([
      'no mail',
      { body: 'B', delay: { amount: 2, unit: 'Days' } },
      { subjectLine: 'C', delay: { amount: 3, unit: 'fortnights' } },
      { subject: 'D', delay: { amount: -3, unit: 'days' } },
      { delay: 5 },
    ])
    // Names count places in the answer, not among the mails kept: the dropped first entry still
    // makes B "Email 2". "Days" is read despite its capital, an unknown unit counts as days (3 ×
    // 1440 = 4320), and a negative wait becomes 0.
    expect(mails.map(({ name, delayMinutes }) => [name, delayMinutes])).toEqual([
      ['Email 2', 2880],
      ['Email 3', 4320],
      ['Email 4', 0],
    ])
    expect(read([{ body: 'A', delay: 1440 }])[0]?.delayMinutes).toBe(0)
    expect(() => parseNurtureSequence('I cannot do that')).toThrow('JSON')
  })
  it.each([
    [0, 4],
    [20, 12],
    [-3, 1],
  ])('of %d mails asks for %d', (numSteps, asked) => {
    // Zero gives the usual 4 mails, while other numbers are held between 1 and 12.
    expect(buildNurturePrompt({ prompt: 'Fair', numSteps })[0]?.content).toContain(`Provide exactly ${asked} steps.`)
  })
})

it.each([
  [10_080, 1, 'weeks'],
  [4320, 3, 'days'],
  [90, 90, 'minutes'],
  [0, 0, 'days'],
])('shows %d minutes as %d %s', (minutes, delayAmount, delayUnit) => {
  expect(delayOf(minutes)).toEqual({ delayAmount, delayUnit })
})

/**
 * Spreads the changes last, so a case can empty a field that is filled here.
 */
const mail = (changes: Partial<Step> = {}): Step => ({ ...newStep(0), subject: 'Hello', body: words, ...changes })
const whole: Sequence = {
  name: 'Fair',
  description: '',
  trigger: 'list_added',
  list: 'l',
  mailbox: 'm',
  steps: [mail()],
}

it.each<[string, Partial<Sequence>, SequenceStatus, object | undefined]>([
  ['nothing', {}, 'active', undefined],
  ['a name, always', { name: ' ' }, 'draft', { kind: 'name' }],
  ['no more for a draft', { steps: [mail({ body: '' })], mailbox: null }, 'draft', undefined],
  ['a mail', { steps: [] }, 'active', { kind: 'noSteps' }],
  [
    'subject and text of the second',
    { steps: [mail(), mail({ subject: '', body: '<p></p>', bodyFormat: 'html' })] },
    'active',
    { kind: 'step', at: 1, missing: 'both', field: 'subject' },
  ],
  ['no words beside a picture', { steps: [mail({ body: '<img src="x">', bodyFormat: 'html' })] }, 'active', undefined],
  ['a mailbox before the list', { mailbox: null, list: null }, 'active', { kind: 'mailbox' }],
  ['a list', { list: null }, 'active', { kind: 'list' }],
  ['other words', { steps: [mail({ body: phrases, bodyFormat: 'html' })] }, 'active', { kind: 'spam', at: 0 }],
])('asks for %s', (_, changes, target, problem) => {
  const found = validateSequence({ ...whole, ...changes }, target)
  // Compares only the keys a row names, which lets the spam row leave out the name and the reason.
  if (problem) expect(found).toMatchObject(problem)
  else expect(found).toBeUndefined()
})
