import { expect, it } from 'vitest'
import { translations } from '~/packages/core/translations'
import { isPastDue } from './cards/snippets'
import { resolveFirstName } from '~/shared/people/firstName'
import { keepsMentions, splitMentions, writeMention } from './overview/mentions'
import { overviewText, type HomeFact } from './overview/overviewText'

it.each([
  ['Maya Okafor', {}, 'jane.doe@halden.example', 'Maya'],
  ['jane.doe@halden.example', {}, 'JANE.doe@halden.example', 'Jane'],
  [' ', { first_name: 'zoë', full_name: 'Someone Else' }, 'x@halden.example', 'Zoë'],
  ['', { first_name: 'a@b.example', full_name: 'Ida Solheim' }, 'x@halden.example', 'Ida'],
  ['', { full_name: '', name: 'Marco Conti' }, 'x@halden.example', 'Marco'],
  ['', {}, undefined, ''],
])('greets "%s" with %o and the address %s as "%s"', (display_name, user_metadata, email, expected) => {
  expect(resolveFirstName({ display_name }, { user_metadata, email })).toBe(expected)
})

const fact = (name: string, values: Partial<HomeFact> = {}): HomeFact => ({
  fact: name,
  id: '1',
  label: 'Retail launch',
  detail: null,
  due: null,
  total: 1,
  ...values,
})

it('tells of four things at most, in the order in which they matter', () => {
  const options = { t: translations.t, language: 'en-GB', today: '2026-05-14' }
  const facts = [
    fact('deal_overdue', { due: '2026-05-01' }),
    fact('task_overdue', { label: 'Order clay', total: 2 }),
    fact('comments', { label: 'Autumn glazes', detail: 'Aiko', total: 4 }),
    fact('approval', { label: 'Price list', total: 3 }),
    fact('deal_closing', { due: '2026-05-18' }),
  ]
  expect(overviewText(facts, options)).toBe(
    '[[deal:1|Retail launch]] should close by Monday. ' +
      '[[approval:1|Price list]] and 2 more are waiting for your approval. ' +
      'Aiko left 4 comments on [[design:1|Autumn glazes]]. ' +
      '2 of your tasks are overdue, first [[task:1|Order clay]].',
  )
  expect(overviewText([], options)).toBe('')
})

it('finds the records in a text, whatever signs their names hold', () => {
  const text = `See ${writeMention({ kind: 'deal', id: '7', label: 'Plates [12] | blue]]' })}, then rest.`
  expect(splitMentions(text)).toEqual(['See ', { kind: 'deal', id: '7', label: 'Plates 12 blue' }, ', then rest.'])
  expect(splitMentions('[[broken|mention]] stays')).toEqual(['[[broken|mention]] stays'])
})

it.each([
  ['Good news: [[deal:1|Plates]] should close today.', true],
  ['Plates should close today.', false],
  ['[[deal:1|Plates]] and [[deal:2|Cups]] should close today.', false],
])('takes "%s" for the same text in other words: %s', (wording, isSame) => {
  expect(keepsMentions('[[deal:1|Plates]] should close today.', wording)).toBe(isSame)
})

it.each([
  ['2026-05-13', true],
  ['2026-05-14', false],
  [new Date(2026, 4, 14, 9).toISOString(), true],
  [new Date(2026, 4, 14, 11).toISOString(), false],
])('says whether what is due at %s is late: %s', (due, isLate) => {
  expect(isPastDue(due, new Date(2026, 4, 14, 10))).toBe(isLate)
})
