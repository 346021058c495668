import { translations } from '~/packages/core/translations'
import { localizeProduct } from '~/modules/site/services/data/localize'
import { siteProducts } from '~/modules/site/services/data/products'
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
  prepared: FinderEntry
}

const known = new Map<string, CatalogueEntry[]>()

/** Everything that the products do, in the words of the page, and found by the English ones, too. */
export function readCatalogue(): CatalogueEntry[] {
  const { language } = translations
  const catalogue = known.get(language) ?? makeCatalogue()
  known.set(language, catalogue)
  return catalogue
}

function makeCatalogue(): CatalogueEntry[] {
  return siteProducts.flatMap((product) => {
    const { name: category, description, acts, features } = localizeProduct(product)
    const path = `/products/${product.slug}`
    const entry = (name: string, text: string, english = ''): CatalogueEntry => ({
      category,
      name,
      text,
      path,
      prepared: prepareEntry(`${category} ${name} ${text} ${english}`),
    })
    return [
      entry(category, description, `${product.name} ${product.description}`),
      ...acts.map(([title, text], index) => entry(`${category}: ${title}`, text, product.acts[index]?.join(' '))),
      ...features.map((feature, index) => entry(feature, '', product.features[index])),
    ]
  })
}

/** In the order in which the products come. */
export const categoriesIn = (catalogue: CatalogueEntry[]): string[] => [
  ...new Set(catalogue.map(({ category }) => category)),
]

const most = 12

/** How well an entry answers a word: its own name counts most, and a few letters within another word least. */
function weigh(word: string, name: string, entry: FinderEntry): number {
  const stem = stemWord(word)
  const score = Math.max(scoreTerm(word, name, entry), scoreTerm(stem, name, entry))
  const bound = allowedEditDistance(word.length)
  if (score === 3 || (score > 0 && boundedLevenshtein(word, name, bound) <= bound)) return 4
  if (entry.words.includes(word) || entry.stems.includes(stem)) return 3
  // Near a word with a typing error is closer than inside a longer one.
  return score === 1 ? 2 : score && 1
}

/** The entries that answer a question in free words, the best ones first. */
export function findEntries(catalogue: CatalogueEntry[], question: string): CatalogueEntry[] {
  const words = normalizeSearchText(question).split(' ')
  const asked = words.filter((word) => word && !FINDER_STOP_WORDS.has(word))
  const found = catalogue.map((entry) => {
    const name = normalizeSearchText(entry.name)
    return { entry, rank: asked.reduce((sum, word) => sum + weigh(word, name, entry.prepared), 0) }
  })
  const best = Math.max(...found.map(({ rank }) => rank))
  return found
    .filter(({ rank }) => rank > 0 && rank >= asked.length && rank >= best / 2)
    .toSorted((one, other) => other.rank - one.rank)
    .slice(0, most)
    .map(({ entry }) => entry)
}
