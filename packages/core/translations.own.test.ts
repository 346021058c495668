import { expect, it } from 'vitest'
import { nestTexts, registerTranslationBundle } from './languages/translationBundles'
import { translations } from './translations'

const norwegian = nestTexts({
  visits_one: '{{count}} besøk',
  visits_other: '{{count}} besøk til sammen',
  'form.open': 'Åpne',
  form: 'Skjema',
  page: 'Side',
  'page.next': 'Neste side',
})

it.each([
  ['Åpne', 'sharing:form.open', 'Open'],
  ['Skjema', 'sharing:form', 'Form'],
  ['Side', 'sharing:page', 'Page'],
  ['Neste side', 'sharing:page.next', 'Next page'],
  ['Close Åse & <b>Co</b>', 'sharing:form.close', 'Close {{name}}', { name: 'Åse & <b>Co</b>' }],
  ['Close ', 'sharing:form.close', 'Close {{name}}', { name: undefined }],
  ['some.key', 'sharing:some.key'],
  ['1 besøk', 'sharing:visits', { count: 1 }],
  ['0 besøk til sammen', 'sharing:visits', { count: 0 }],
  [
    'One person',
    'sharing:people',
    { count: 1, defaultValue_one: 'One person', defaultValue_other: '{{count}} people' },
  ],
  [
    '12 people',
    'sharing:people',
    { count: 12, defaultValue_one: 'One person', defaultValue_other: '{{count}} people' },
  ],
  ['Of the common texts', 'title', 'Of the common texts'],
])('says "%s" in a language that has a part of the texts', (words, key, ...english) => {
  registerTranslationBundle('no', 'sharing', norwegian)
  translations.changeLanguage('no-u-hc-h12')
  expect(translations.t(key, ...english)).toBe(words)
})

it.each([
  ['hi', 0, '0 दिन'],
  ['hi', 1, 'एक दिन'],
  ['ru', 21, '21 дня'],
])('says a text without its count for one alone: %s, %d', (language, count, words) => {
  const forms = language === 'hi' ? ['एक दिन', '{{count}} दिन'] : ['Завтра', '{{count}} дня']
  registerTranslationBundle(language, 'sharing', nestTexts({ days_one: forms[0]!, days_other: forms[1]! }))
  translations.changeLanguage(language)
  expect(translations.t('sharing:days', { count })).toBe(words)
})

it.each(['en', 'ar', 'fr'])('counts as English does where the language "%s" has no text', (language) => {
  translations.changeLanguage(language)
  const older = { defaultValue_plural: 'Updated {{count}} tickets' }
  const newer = { defaultValue_one: '{{count}} person', defaultValue_other: '{{count}} people' }
  const texts = [0, 1, 3].map((count) => [
    translations.t('sharing:tickets', 'Updated {{count}} ticket', { count, ...older }),
    translations.t('sharing:people', { count, ...newer }),
  ])
  expect(texts).toEqual([
    ['Updated 0 tickets', '0 people'],
    ['Updated 1 ticket', '1 person'],
    ['Updated 3 tickets', '3 people'],
  ])
})

it.each([
  ['sl', '14. januar 2027', 'Due 14. januarja 2027.'],
  ['sr-Latn', 'ponedeljak, 1. mart 2027.', 'Due ponedeljak, 1. marta 2027.'],
  ['sk', '14. januára 2027', 'Due 14. januára 2027.'],
])('says days in a sentence as %s does', (language, day, words) => {
  translations.changeLanguage(language)
  expect(translations.t('sharing:due', 'Due {{day}}.', { day })).toBe(words)
})

it('asks for the words of a country although those of the language are here, as somebody was written to in it', () => {
  registerTranslationBundle('es', 'papers', nestTexts({ vat: 'NIF', total: 'Total' }))
  translations.onMissing = (namespace, language) =>
    registerTranslationBundle(language, namespace, nestTexts({ vat: 'RFC' }))
  const write = translations.writeIn('es-MX')
  expect([write('papers:vat'), write('papers:total'), translations.writeIn('es')('papers:vat')]).toEqual([
    'RFC',
    'Total',
    'NIF',
  ])
  translations.onMissing = undefined
})
