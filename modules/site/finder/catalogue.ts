import { translations } from '~/packages/core/translations'
import { allPages } from '~/modules/site/services/allPages'
import { localizeProduct } from '~/modules/site/services/data/localize'
import { siteProducts, type SiteProduct } from '~/modules/site/services/data/products'
import type { SitePage } from '~/modules/site/services/sitePage'
import {
  allowedEditDistance,
  boundedLevenshtein,
  FINDER_STOP_WORDS,
  type FinderEntry,
  normalizeSearchText,
  prepareEntry,
  scoreTerm,
  stemWord,
} from './matching'

export type CatalogueEntry = {
  /** The product that does it. */
  category: string
  name: string
  text: string
  path: string
  /** Its name, and other words that mean it. */
  called: string[]
  prepared: FinderEntry
}

const others = 'אבגדהוזחטיכלמנסעפצקרשתךםןףץøæœß'
const asLatin = 'abgdhwzxtyklmnsepcqrjvkmnpcoaos'

/** Texts are compared by their Latin letters, so that words with others need some, too. */
const wordsOf = (text: string) =>
  normalizeSearchText(text.toLowerCase().replace(/[א-תøæœß]/g, (letter) => asLatin[others.indexOf(letter)]!))

const known = new Map<string, CatalogueEntry[]>()

/** Everything that the products do, in the words of the page, and found by the English ones, too. */
export function readCatalogue(): CatalogueEntry[] {
  const { language } = translations
  const catalogue = known.get(language) ?? makeCatalogue()
  known.set(language, catalogue)
  return catalogue
}

function makeCatalogue(): CatalogueEntry[] {
  return [...siteProducts.flatMap(entriesOf), ...allPages.filter(({ path }) => forAll.includes(path)).map(entryOf)]
}

/** What holds for all products: how safe they are, and what they can be connected to. */
const forAll = ['/security', '/integrations', '/enterprise']

function entryOf({ path, describe, keywords = '' }: SitePage): CatalogueEntry {
  const { title, description } = describe(translations.textsOf('site').t)
  const prepared = prepareEntry(wordsOf(`${title} ${description}`))
  return {
    category: title,
    name: title,
    text: description,
    path,
    called: [wordsOf(title), ...keywords.split(' ')],
    prepared,
  }
}

function entriesOf(product: SiteProduct): CatalogueEntry[] {
  const { name: category, description, acts, features, words } = localizeProduct(product)
  const path = `/products/${product.slug}`
  const entry = (name: string, text: string, english = '', others = ''): CatalogueEntry => ({
    category,
    name,
    text,
    path,
    called: [wordsOf(name), ...wordsOf(others).split(' ')],
    prepared: prepareEntry(wordsOf(`${category} ${name} ${text} ${english}`)),
  })
  return [
    entry(category, description, `${product.name} ${product.description}`, `${words} ${product.words}`),
    ...acts.map(([title, text], index) => entry(`${category}: ${title}`, text, product.acts[index]?.join(' '))),
    ...features.map((feature, index) => entry(feature, '', product.features[index])),
  ]
}

/** In the order in which the products come. */
export const categoriesIn = (catalogue: CatalogueEntry[]): string[] => [
  ...new Set(catalogue.filter(({ text }) => !text).map(({ category }) => category)),
]

const most = 12

/** How well an entry answers a word: its name counts most, and a few letters within another word least. */
function weigh(word: string, { called, prepared }: CatalogueEntry): number {
  const [name = '', ...others] = called
  const stem = stemWord(word)
  const bound = allowedEditDistance(word.length)
  const isSame = (other: string) => stemWord(other) === stem
  const isNear = (other: string) => boundedLevenshtein(word, other, bound) <= bound
  if (isSame(name) || isNear(name)) return 6
  if (others.some(isSame)) return 4
  if (others.some(isNear) || prepared.words.includes(word) || prepared.stems.includes(stem)) return 3
  const score = Math.max(scoreTerm(word, '', prepared), scoreTerm(stem, '', prepared))
  // Near a word with a typing error is closer than inside a longer one.
  return score === 1 ? 2 : score && 1
}

/** The entries that answer a question in free words, the best ones first. */
export function findEntries(catalogue: CatalogueEntry[], question: string): CatalogueEntry[] {
  const asked = wordsOf(question)
    .split(' ')
    .filter((word) => word && !FINDER_STOP_WORDS.has(word))
  const weights = asked.map((word) => catalogue.map((entry) => weigh(word, entry)))
  // What stands in many entries says little of any.
  const worth = weights.map((ofWord) => Math.log((catalogue.length + 1) / ofWord.filter((weight) => weight > 0).length))
  const found = catalogue.map((entry, index) => {
    const own = weights.map((ofWord) => ofWord[index]!)
    const isAnswer = own.some((weight) => weight > 1) || (own.length > 0 && !own.includes(0))
    return { entry, rank: isAnswer ? own.reduce((sum, weight, at) => sum + (weight && weight * worth[at]!), 0) : 0 }
  })
  const best = Math.max(...found.map(({ rank }) => rank))
  return found
    .filter(({ rank }) => rank > 0 && rank >= best / 2)
    .toSorted((one, other) => other.rank - one.rank)
    .slice(0, most)
    .map(({ entry }) => entry)
}
