/*
 * Checks that the search finds a product by a German and by an English word while the language is
 * German.
 */
import { expect, it } from 'vitest'
import { registerTranslationBundle } from '~/packages/core/languages/translationBundles'
import { translations } from '~/packages/core/translations'
import { searchOptions } from '~/shared/ui/optionSearch'
import { builtTexts } from '~/tools/texts/builtTexts'
import { buildSiteSearchIndex } from './searchIndex'

it('finds products by other words for them, in English and in the language of the page', () => {
  // The bundle has to be registered before the index is built, since the index copies the words as
  // they are at that moment.
  registerTranslationBundle('de', 'site', builtTexts('de', 'site-records'))
  translations.changeLanguage('de')
  const index = buildSiteSearchIndex(translations.textsOf('site').t)
  // The first word is only the beginning of a German one, so this also covers finding by a part.
  for (const word of ['lagerverw', 'inventory'])
    expect(searchOptions(index, word).map(({ href }) => href)).toContain('/products/erp')
  translations.changeLanguage('en')
})
