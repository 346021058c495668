import { expect, it } from 'vitest'
import { letterIn } from '~/packages/core/languages/letterIn'
import { registerTranslationBundle } from '~/packages/core/languages/translationBundles'
import { builtTexts } from '~/tools/texts/builtTexts'
import { sayValue } from './sayValue'

registerTranslationBundle('de', 'automations', builtTexts('de', 'automations'))
const stage = { type: 'text', options: [{ value: 'won', label: 'Won' }] }

it.each([
  [{ type: 'number' }, 12500.5, '12.500,50'],
  [{ type: 'number' }, 12500, '12.500'],
  [{ type: 'date' }, '2027-03-04', '4. März 2027'],
  [{ type: 'text' }, '2027-03-04', '2027-03-04'],
  [stage, 'won', 'Gewonnen'],
  [stage, 'own stage', 'own stage'],
  [{}, undefined, ''],
])('says a value as people read it: %j, %j', (field, value, said) => {
  expect(sayValue(field, value, letterIn('de', 'DE'))).toBe(said)
})
