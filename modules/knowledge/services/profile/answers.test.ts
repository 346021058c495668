/*
 * Checks the helpers for answers at their edges: what is refused and with which words, how options
 * are filled with facts, and how the estimate of progress is held back.
 */
import { expect, it } from 'vitest'
import { estimateBrainProgress, fillQuestionOptions, validateAnswer, type InputType } from './answers'

it.each<[string, InputType, string | undefined]>([
  ['halden.example', 'url', undefined],
  ['studio.photography/about', 'url', undefined],
  ['halden', 'url', 'Please enter a valid URL'],
  ['two words.example', 'url', 'Please enter a valid URL'],
  ['   ', 'text', 'This field is required'],
  ['x'.repeat(2001), 'textarea', 'Please keep your answer under 2000 characters'],
  ['twelve', 'number', 'Please enter a valid number'],
])('checks an answer before it is taken: "%s"', (answer, type, problem) => {
  expect(validateAnswer(answer, type)?.english).toBe(problem)
})

it('names the facts of the company in its options, and drops those that nobody knows', () => {
  // The brackets of the missing company name just vanish, while [hotel] stands for no known fact
  // and takes its whole option with it.
  const options = ['People in [city name]', '[Company] alone', 'Guests of [hotel]'].map((label) => ({ label }))
  expect(fillQuestionOptions(options, { primary_city: 'Oslo' })).toEqual([
    { label: 'People in Oslo' },
    { label: 'alone' },
  ])
})

it('never says that all is done before it is', () => {
  // These fill all six facts that count, yet one answer is still taken as open: 3 of 3 + 1 give
  // 75, and 99 of 100 are held at 95.
  const facts = {
    company_name: 'a',
    industry: 'b',
    country: 'c',
    customer_type: 'd',
    services_offered: ['e'],
    pricing_model: 'f',
  }
  expect([estimateBrainProgress(0, facts), estimateBrainProgress(3, facts), estimateBrainProgress(99, facts)]).toEqual([
    0, 75, 95,
  ])
  expect(estimateBrainProgress(1, {}, 95, true)).toBe(100)
})
