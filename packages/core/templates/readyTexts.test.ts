/*
 * Checks that known English texts are swapped for registered Norwegian ones, alone, inside markup
 * and inside a picture's address, while other words come back unchanged. The cases share one
 * `say`, built once the bundle is registered.
 */
import { afterAll, expect, it } from 'vitest'
import { registerTranslationBundle } from '~/packages/core/languages/translationBundles'
import { translations } from '~/packages/core/translations'
import { markupSaid, pictureSaid, sayReady } from './readyTexts'

// Those of the application would take the place of these.
const { onMissing } = translations
translations.onMissing = () => undefined
afterAll(() => void (translations.onMissing = onMissing))

registerTranslationBundle('no', 'ready', {
  come_and_see_us: 'Kom & besøk oss',
  line_number: 'Linje {{number}}',
  salon_spa: 'Salong og spa',
  welcome_to_name: 'Velkommen til {{name}}',
})
const say = sayReady(translations.writeIn('no'))

it.each([
  ['a text over two lines', ' Come and\nsee us', ' Kom & besøk oss'],
  ['a numbered field', 'Line 3', 'Linje 3'],
  ['the place of the company', 'Welcome to {{brand.name}}', 'Velkommen til {{brand.name}}'],
  ['words of somebody else', 'Our  own words', 'Our  own words'],
  ['an address', 'your-company.com', 'your-company.com'],
])('says %s in the language of the reader', (_, words, said) => {
  expect(say(words)).toBe(said)
})

it('changes the words of markup alone, also of a picture that is drawn in its address', () => {
  // The style rule stays because it begins with a colon, and the title because it stands inside a
  // tag, where only text after ">" is taken.
  const markup = '<style>:root{--a:#fff}</style><h1 title="Come and see us">Come and see us</h1><p>Salon &amp; Spa</p>'
  const said = '<style>:root{--a:#fff}</style><h1 title="Come and see us">Kom &amp; besøk oss</h1><p>Salong og spa</p>'
  expect(markupSaid(markup, say)).toBe(said)
  expect(pictureSaid(`data:image/svg+xml,${encodeURIComponent(markup)}`, say)).toBe(
    `data:image/svg+xml,${encodeURIComponent(said)}`,
  )
  expect(pictureSaid('https://example.com/a.png', say)).toBe('https://example.com/a.png')
})
