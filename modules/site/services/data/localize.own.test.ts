/*
 * Checks two sides of localization. The first test registers a few German texts and follows them
 * through localizeIndustry and localizeCategory, with English filling the gaps. The second reads
 * the locale files directly and compares their slugs and list lengths with the English records, so
 * it does not depend on the language set before.
 */
import { expect, it } from 'vitest'
import {
  nestTexts,
  registerTranslationBundle,
  type TranslationBundle,
} from '~/packages/core/languages/translationBundles'
import { translations } from '~/packages/core/translations'
import { siteCategories } from './categories'
import { localizeCategory, localizeIndustry } from './localize'
import { siteProducts } from './products'
import { siteIndustries, sitePdfTools, siteUseCases } from './trades'

it('shows a record in the language of the page, and in English what has no text there', () => {
  const [industry] = siteIndustries
  const [category] = siteCategories
  // In English the very same object comes back, not a copy, hence toBe. This must run before the
  // language changes below.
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
  // Only solutions.1 is translated. The list is judged by item 0, so the German second line is
  // ignored and the whole list stays English.
  expect(shown.solutions).toEqual(industry!.solutions)
  // Shops have no stats, and the copy must not gain the key with an undefined value.
  expect('stats' in shown).toBe(false)

  const { faq, competitors } = localizeCategory(category)!
  expect(faq[0]).toEqual({ q: 'Kann ich Kunden mitbringen?', a: category!.faq[0]!.a })
  expect(competitors[1]!.description).toBe('Eine Tabelle mit Namen.')
})

type Texts = { data: Record<string, Record<string, TranslationBundle>> }
/**
 * Loaded eagerly because it.each needs the files while the tests are being collected; the path
 * becomes the test name.
 */
const files = import.meta.glob<Texts>('../../../../locales/*/site/*.ts', { eager: true, import: 'default' })

it.each(Object.entries(files))('%s has every record, with as many items in each list as in English', (_, { data }) => {
  // The keys must match the family names in the locale files. Features are stored there as
  // "features", so the field is added under that name.
  const records: Record<string, { slug: string }[]> = {
    products: siteProducts,
    categories: siteCategories.map((category) => ({ ...category, features: category.zorvexFeatures })),
    competitors: siteCategories.flatMap(({ competitors }) => competitors),
    industries: siteIndustries,
    useCases: siteUseCases,
    pdfTools: sitePdfTools,
  }
  // Items are found by their place: one more in English, and all that follow would say something else.
  for (const [family, texts] of Object.entries(data)) {
    // Sets fail on a missing slug as well as on a surplus one, and count a competitor listed in
    // several categories once.
    expect(new Set(Object.keys(texts))).toEqual(new Set(records[family]?.map(({ slug }) => slug)))
    for (const [slug, fields] of Object.entries(texts)) {
      const record = records[family]?.find((one) => one.slug === slug)
      for (const [field, items] of Object.entries(fields))
        if (typeof items === 'object') expect(record).toHaveProperty(`${field}.length`, Object.keys(items).length)
    }
  }
})
