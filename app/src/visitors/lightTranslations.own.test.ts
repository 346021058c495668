import { expect, it } from 'vitest'
import { nestTexts } from '~/packages/core/languages/translationBundles'
import { translations as whole } from '~/packages/core/translations'
import { translations as light } from './lightTranslations'

const norwegian = nestTexts({
  visits_one: '{{count}} besøk',
  visits_other: '{{count}} besøk til sammen',
  'form.open': 'Åpne',
})

it.each([
  ['sharing:form.open', 'Open'],
  ['sharing:form.close', 'Close {{name}}', { name: 'Åse & <b>Co</b>' }],
  ['sharing:some.key'],
  ['sharing:visits', { count: 1 }],
  ['sharing:visits', { count: 0 }],
  ['sharing:people', { count: 1, defaultValue_one: 'One person', defaultValue_other: '{{count}} people' }],
  ['sharing:people', { count: 12, defaultValue_one: 'One person', defaultValue_other: '{{count}} people' }],
  ['sharing:tickets', 'Updated {{count}} ticket', { count: 1, defaultValue_plural: 'Updated {{count}} tickets' }],
  ['title', 'Of the common texts'],
])('says the same as the whole library: %s', async (key, ...more) => {
  whole.addResourceBundle('no', 'sharing', norwegian)
  light.addResourceBundle('no', 'sharing', norwegian)
  await Promise.all([whole.changeLanguage('no'), light.changeLanguage('no')])
  const said = light.t(key, ...more)
  expect(said).toBe(whole.t(key, ...(more as [string])))
})

it.each(['en', 'ar', 'fr'])('counts as English does where the language "%s" has no text', async (language) => {
  await Promise.all([whole.changeLanguage(language), light.changeLanguage(language)])
  const older = { defaultValue_plural: 'Updated {{count}} tickets' }
  const newer = { defaultValue_one: '{{count}} person', defaultValue_other: '{{count}} people' }
  for (const translations of [whole, light]) {
    const texts = [0, 1, 3].map((count) => [
      translations.t('sharing:tickets', 'Updated {{count}} ticket', { count, ...older }),
      translations.t('sharing:people', { count, ...newer }),
    ])
    expect(texts).toEqual([
      ['Updated 0 tickets', '0 people'],
      ['Updated 1 ticket', '1 person'],
      ['Updated 3 tickets', '3 people'],
    ])
  }
})
