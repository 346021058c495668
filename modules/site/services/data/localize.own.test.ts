import { expect, it } from 'vitest'
import { nestTexts, registerTranslationBundle } from '~/packages/core/languages/translationBundles'
import { translations } from '~/packages/core/translations'
import { siteCategories } from './categories'
import { localizeCategory, localizeIndustry } from './localize'
import { siteIndustries } from './trades'

it('shows a record in the language of the page, and in English what has no text there', () => {
  const [industry] = siteIndustries
  const [category] = siteCategories
  expect(localizeIndustry(industry)).toBe(industry)
  expect(localizeIndustry(undefined)).toBeUndefined()

  const texts = {
    'data.industries.shops.name': 'Läden',
    'data.industries.shops.challenges.0': 'Der Webshop verkauft, was fehlt',
    'data.industries.shops.solutions.1': 'Ohne die erste Zeile bleibt die Liste englisch',
    'data.categories.crm.faq.0.q': 'Kann ich Kunden mitbringen?',
    'data.competitors.contact-spreadsheet.description': 'Eine Tabelle mit Namen.',
  }
  registerTranslationBundle('de', 'site', nestTexts(texts))
  translations.changeLanguage('de')
  const shown = localizeIndustry(industry)!
  expect(shown.name).toBe('Läden')
  expect(shown.challenges).toEqual(['Der Webshop verkauft, was fehlt', ...industry!.challenges.slice(1)])
  expect(shown.solutions).toEqual(industry!.solutions)
  expect('stats' in shown).toBe(false)

  const { faq, competitors } = localizeCategory(category)!
  expect(faq[0]).toEqual({ q: 'Kann ich Kunden mitbringen?', a: category!.faq[0]!.a })
  expect(competitors[1]!.description).toBe('Eine Tabelle mit Namen.')
})
