import { expect, it } from 'vitest'
import german from '~/locales/de/site/products'
import { registerTranslationBundle } from '~/packages/core/languages/translationBundles'
import { translations } from '~/packages/core/translations'
import { searchOptions } from '~/shared/ui/optionSearch'
import { buildSiteSearchIndex } from './searchIndex'

it('finds products by other words for them, in English and in the language of the page', () => {
  registerTranslationBundle('de', 'site', german)
  translations.changeLanguage('de')
  const index = buildSiteSearchIndex(translations.textsOf('site').t)
  for (const word of ['lagerverw', 'inventory'])
    expect(searchOptions(index, word).map(({ href }) => href)).toContain('/products/erp')
  translations.changeLanguage('en')
})
