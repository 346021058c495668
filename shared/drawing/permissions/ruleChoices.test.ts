/*
 * Checks the choices offered while rules are being edited: the kind of limit on a text, the
 * sources of pictures, the chosen folders and the search for swear words. The first three are pure
 * functions that return a new value, so the later steps of a test are fed with the results of
 * earlier ones.
 */
import { expect, it } from 'vitest'
import type { ReplacementMode } from '~/packages/core/templates/rules/replacementSource'
import { isInFolders, textLimitPatch, toggledFolder, toggledSource } from './ruleChoices'
import { loadSwearWords, swearWordFinder } from '~/packages/core/templates/rules/swearing'

it('gives a text another kind of limit in place of the former one', () => {
  const entry = { email: true, numeric: { max: 5 } }
  // The present text "4" plays no part here: the former `max: 5` returns, while `email` is there
  // as undefined so that a merge clears it.
  expect(textLimitPatch('numeric-content', entry, '4')).toMatchObject({ email: undefined, numeric: { max: 5 } })
  expect(textLimitPatch('specific-text', entry, 'Press')).toMatchObject({ dictionary: { list: ['Press'] } })
  expect(textLimitPatch('specific-text', entry, '')).toMatchObject({ dictionary: { list: [] }, numeric: undefined })
  expect(Object.values(textLimitPatch('any-text', entry, '')).filter(Boolean)).toEqual([])
})

it('keeps one source of pictures on, and begins a new one with what is there', () => {
  const source = (...sources: ReplacementMode[]) => ({ mode: sources[0] ?? 'any', sources, folders: [], list: [] })
  expect(toggledSource(source('any'), 'any', 'cup.png').sources).toEqual(['any'])
  const listed = toggledSource(source('any'), 'specific', 'cup.png')
  expect(listed).toMatchObject({ sources: ['specific'], list: ['cup.png'] })
  // Neither source is "any", so both stay, in the fixed order, and the empty folders become "all".
  const both = toggledSource(listed, 'brand-assets', 'cup.png')
  expect(both).toMatchObject({ sources: ['specific', 'brand-assets'], folders: ['all'] })
  expect(toggledSource(both, 'specific', undefined).sources).toEqual(['brand-assets'])
  expect(toggledSource(both, 'any', undefined).sources).toEqual(['any'])
})

it('knows what lies in a folder', () => {
  const folders = [
    { id: 'press', parent_id: null },
    { id: 'people', parent_id: 'press' },
    { id: 'cups', parent_id: null },
  ]
  expect(toggledFolder(['all'], 'press', folders)).toEqual(['press'])
  // "people" lies within "press" and gives way to it; "cups" is unrelated and stays.
  expect(toggledFolder(['people', 'cups'], 'press', folders)).toEqual(['cups', 'press'])
  expect(toggledFolder(['press'], 'all', folders)).toEqual(['all'])
  expect(isInFolders(folders, 'people', ['press'])).toBe(true)
  expect(isInFolders(folders, null, ['press'])).toBe(false)
})

it('finds swear words as whole words, however they are written', async () => {
  const find = swearWordFinder(['pokker', 'fy faen'])
  // A match comes back as it was written, with its capitals and double space.
  expect([find('Å POKKER!'), find('Fy  faen'), find('pokkerfri'), find('Faenza')]).toEqual([
    'POKKER',
    'Fy  faen',
    undefined,
    undefined,
  ])
  const inNorwegian = await loadSwearWords('no')
  expect([inNorwegian('Jævla bra'), inNorwegian('En fan av Hansen')]).toEqual(['Jævla', undefined])
})
