import { expect, it } from 'vitest'
import { translations } from '~/packages/core/translations'
import { presets, recommendPreset, validateSetupFolders } from './presets'

it.each([
  [null, 'general'],
  [{}, 'general'],
  [{ kb_setup: { presetId: 'hr' }, industry: 'Law firm' }, 'hr'],
  [{ kb_setup: { presetId: 'gone' }, industry: 'Law firm' }, 'legal'],
  [{ industry: 'Ceramics', business_type: 'Retail' }, 'sales'],
  [{ industry: 'Ceramics', company_profile: { industry: 'Bank' }, lastSetupData: { industry: 'Media' } }, 'finance'],
  [{ lastSetupData: { business_type: 'Advertising agency' } }, 'marketing'],
])('recommends folders for %j', (profile, id) => {
  expect(recommendPreset(profile)).toBe(id)
})

const named = (...names: string[]) => names.map((name) => ({ name }))
it.each([
  [named('A', 'B'), []],
  [named('A'), ['Pick at least 2 folders.']],
  [named(...'abcdefghijkl'.split(''), ' '), ['No more than 12 folders.', "Folder name can't be empty."]],
  [named('a'.repeat(40), ` ${'b'.repeat(40)} `), []],
  [named('a'.repeat(41), 'b'), ['Folder names must be 40 characters or fewer.']],
  [named('Tax', ' tax', 'TAX '), ['Folder names must be unique.']],
])('says what is wrong with %j', (folders, messages) => {
  expect(validateSetupFolders(folders, translations.t)).toEqual(messages)
})

it('offers seven presets whose folders can all be used', () => {
  expect(presets.map(({ id }) => id).at(-1)).toBe('custom')
  expect(presets).toHaveLength(7)
  for (const { folders } of presets.slice(0, -1))
    expect(
      validateSetupFolders(
        folders.map(({ defaultName }) => ({ name: defaultName })),
        translations.t,
      ),
    ).toEqual([])
})
