import { expect, it } from 'vitest'
import { buildSearchFilter, tokenizeSearchTerm } from './searchFilter'

it.each([
  ['  ', []],
  ['Nordhem "Retail Launch"', ['nordhem', 'retail launch']],
  ['(Oslo), ... 5"', ['oslo', '5"']],
  ['a b c d e f g', ['a', 'b', 'c', 'd', 'e', 'f']],
])('reads the words of %j', (text, words) => {
  expect(tokenizeSearchTerm(text)).toEqual(words)
})

it.each([
  ['', ''],
  ['a,b', 'or(name.ilike."%a,b%",domain.ilike."%a,b%")'],
  ['50% "', 'and(or(name.ilike."%50\\\\%%",domain.ilike."%50\\\\%%"),or(name.ilike."%\\"%",domain.ilike."%\\"%"))'],
])('asks the columns for %j', (text, filter) => {
  expect(buildSearchFilter(text, { columns: ['name', 'domain'] })).toBe(filter)
})
