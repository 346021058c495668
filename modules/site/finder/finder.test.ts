/*
 * Tests the finder from the comparison of single words up to whole questions. The first tests call
 * the helpers for cleaning, stems, distance and scores directly; the last ones ask the real
 * catalogue and compare the path of the best entry, first in English and then in other languages.
 */
import { expect, it } from 'vitest'
import { registerTranslationBundle } from '~/packages/core/languages/translationBundles'
import { translations } from '~/packages/core/translations'
import { builtTexts } from '~/tools/texts/builtTexts'
import { findEntries, readCatalogue } from './catalogue'
import { boundedLevenshtein, normalizeSearchText, prepareEntry, scoreTerm, stemWord } from './matching'

it.each([
  ["Café – CRM's API!", 'cafe crm s api'],
  ['счета', ''],
])('reads %s as "%s"', (text, words) => {
  expect(normalizeSearchText(text)).toBe(words)
})

// "boxes" has five letters, too few for the rule that takes off "es", so it loses only its "s".
// "sms" and "need" are too short for their rules, and "access" is kept by its double "s".
it('takes endings off words', () => {
  const words = 'companies classes boxes billing invoices access sms need'
  expect(words.split(' ').map(stemWord).join(' ')).toBe('company class boxe bill invoice access sms need')
})

// The result stops at `bound + 1`: "xyz" and "abc" differ in three letters but give 2. "ab" and
// "abcdef" differ by four in length, so 3 comes back before any letter is compared.
it.each([
  ['invoce', 'invoice', 1, 1],
  ['xyz', 'abc', 1, 2],
  ['ab', 'abcdef', 2, 3],
  ['kiln', 'kiln', 0, 0],
])('counts how far %s is from %s', (one, other, bound, distance) => {
  expect(boundedLevenshtein(one, other, bound)).toBe(distance)
})

// "ai" scores 2 because it stands inside "email". "remnders" has eight letters, may differ by two,
// and so is near "reminders".
it.each([
  ['invoices', 3],
  ['late', 2],
  ['ai', 2],
  ['a', 0],
  ['remnders', 1],
  ['payroll', 0],
])('scores "%s" with %i', (term, score) => {
  expect(scoreTerm(term, 'invoices', prepareEntry('Invoices, late reminders and email'))).toBe(score)
})

it.each([
  ['can it do invocing for a shop', '/products/invoicing'],
  ['Does Zorvex have a password manager?', '/products/password-manager'],
  ['holidays', '/products/hr'],
  ['We are looking for something that would help us with our bookeeping', '/products/accounting'],
  ['inventory', '/products/erp'],
  ['Does it follow the GDPR?', '/security'],
  ['can you wash my car', undefined],
  ['?', undefined],
])('answers "%s" with %s', (question, path) => {
  expect(findEntries(readCatalogue(), question)[0]?.path).toBe(path)
})

it.each([
  ['no', 'Kan dere hjelpe oss med bokføringen?', '/products/accounting'],
  ['de', 'Gibt es auch Lagerverwaltung', '/products/erp'],
  ['he', 'אפשר לשלוח חשבונית', '/products/invoicing'],
])('answers in the language "%s"', (language, question, path) => {
  // The texts have to be there before the first `readCatalogue` in a language, which keeps the
  // list it makes.
  registerTranslationBundle(language, 'site', builtTexts(language, 'site-records'))
  translations.changeLanguage(language)
  expect(findEntries(readCatalogue(), question)[0]?.path).toBe(path)
  translations.changeLanguage('en')
})
