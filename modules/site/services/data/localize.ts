/*
 * Returns website records with their texts in the current language. The exported functions hand
 * back the English record itself when the page is English; otherwise they build a copy, looking up
 * each text by family, slug and field and keeping the English where none is found. Plain texts and
 * string lists go through localize, while nested lists such as differences, faq, acts and parts
 * are rebuilt by the function of their record. The language is read at each call, so a result does
 * not follow a later change.
 */
import { translations, type Translate } from '~/packages/core/translations'
import type { SiteCategory, SiteCompetitor } from './categories'
import type { SiteProduct } from './products'
import type { SiteIndustry, SitePdfTool, SiteUseCase } from './trades'

/**
 * Compares the part before the hyphen, so "en-GB" counts as English too.
 */
const isEnglish = () => translations.language.split('-')[0] === 'en'
const translate = (): Translate => translations.textsOf('site').t

/** The items of a list under a key; what is missing stays English. */
export function readTranslatedList(t: Translate, key: string, english: string[]): string[] {
  const first = t(`${key}.0`, '')
  // A missing text can come back as the empty default or as the key itself; both mean that the
  // list has no translation.
  if (!first || first === `${key}.0`) return english
  // The English list sets the length: with three items and only 0 and 1 translated, the third
  // stays English, and a translated fourth is never read.
  return english.map((item, index) => t(`${key}.${index}`, item))
}

/**
 * Gives the names of the string fields. NonNullable and -? let optional ones count, such as
 * longDescription of a use case, without adding undefined to the union.
 */
type TextField<Entry> = { [Name in keyof Entry]-?: NonNullable<Entry[Name]> extends string ? Name : never }[keyof Entry]
type ListField<Entry> = {
  [Name in keyof Entry]-?: NonNullable<Entry[Name]> extends string[] ? Name : never
}[keyof Entry]

/** A record of the website in the language of the page. Its texts stand below the name of its family and its slug. */
function localize<Entry extends { slug: string }>(
  family: string,
  entry: Entry,
  texts: (TextField<Entry> & string)[],
  lists: (ListField<Entry> & string)[] = [],
): Entry {
  const t = translate()
  const at = (field: string) => `data.${family}.${entry.slug}.${field}`
  // The copy is shallow, so the shared English record keeps its own texts; fields that are not
  // translated still point to the same arrays.
  const copy: Record<string, unknown> = { ...entry }
  // Skipping undefined keeps an absent optional field absent instead of asking for a text without
  // an English fallback.
  for (const field of texts) if (copy[field] !== undefined) copy[field] = t(at(field), copy[field] as string)
  for (const field of lists)
    if (copy[field] !== undefined) copy[field] = readTranslatedList(t, at(field), copy[field] as string[])
  return copy as Entry
}

export function localizeCompetitor(competitor: SiteCompetitor): SiteCompetitor {
  if (isEnglish()) return competitor
  const t = translate()
  // The key names no category, so a competitor shares its texts wherever it is listed.
  const at = (key: string) => `data.competitors.${competitor.slug}.differences.${key}`
  return {
    ...localize('competitors', competitor, ['name', 'description', 'fits']),
    differences: competitor.differences.map(([subject, there, here], index) => [
      t(at(`${index}.subject`), subject),
      t(at(`${index}.there`), there),
      t(at(`${index}.here`), here),
    ]),
  }
}

export function localizeCategory<Found extends SiteCategory | undefined>(category: Found): Found {
  if (!category || isEnglish()) return category
  const t = translate()
  const at = (key: string) => `data.categories.${category.slug}.${key}`
  // The spread comes first so that the translated lists replace the English ones it carries. Note
  // that zorvexFeatures reads from the key "features". A question and its answer fall back
  // separately.
  return {
    ...localize('categories', category as SiteCategory, [
      'name',
      'displayName',
      'description',
      'tagline',
      'uniqueIntro',
    ]),
    zorvexFeatures: readTranslatedList(t, at('features'), category.zorvexFeatures),
    faq: category.faq.map(({ q, a }, index) => ({ q: t(at(`faq.${index}.q`), q), a: t(at(`faq.${index}.a`), a) })),
    competitors: category.competitors.map(localizeCompetitor),
  } as Found
}

export const localizeIndustry = <Found extends SiteIndustry | undefined>(industry: Found): Found =>
  !industry || isEnglish()
    ? industry
    : (localize<SiteIndustry>(
        'industries',
        industry,
        ['name', 'description'],
        ['challenges', 'solutions', 'stats'],
      ) as Found)

export const localizeUseCase = <Found extends SiteUseCase | undefined>(useCase: Found): Found =>
  !useCase || isEnglish()
    ? useCase
    : (localize<SiteUseCase>(
        'useCases',
        useCase,
        ['name', 'description', 'longDescription'],
        ['benefits', 'idealFor'],
      ) as Found)

export const localizePdfTool = <Found extends SitePdfTool | undefined>(tool: Found): Found =>
  !tool || isEnglish()
    ? tool
    : (localize<SitePdfTool>(
        'pdfTools',
        tool,
        ['name', 'verb', 'description', 'seoTitle', 'seoDescription'],
        ['howItWorks', 'useCases'],
      ) as Found)

export function localizeProduct(product: SiteProduct): SiteProduct {
  if (isEnglish()) return product
  const t = translate()
  const at = (key: string) => `data.products.${product.slug}.${key}`
  // Acts and parts are tuples, so their order must stay. The first two values of a part pass
  // through unchanged; its name and text are looked up, as in parts.0.name.
  return {
    ...localize('products', product, ['name', 'headline', 'description', 'words'], ['features']),
    acts: product.acts.map(([title, text], index) => [
      t(at(`acts.${index}.title`), title),
      t(at(`acts.${index}.text`), text),
    ]),
    parts: product.parts.map(([x, y, name, text], index) => [
      x,
      y,
      t(at(`parts.${index}.name`), name),
      t(at(`parts.${index}.text`), text),
    ]),
  }
}
