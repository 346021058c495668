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

it('knows the older name of the form for several', () => {
  const more = { count: 3, defaultValue_plural: 'Updated {{count}} tickets' }
  const texts = [whole, light].map((translations) =>
    translations.t('sharing:tickets', 'Updated {{count}} ticket', more),
  )
  expect(texts).toEqual(['Updated 3 tickets', 'Updated 3 tickets'])
})
