import type { Node, Schema } from '@tiptap/pm/model'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { formatBibliographyAuthors, joinParts, parseCitationAuthors } from './authors'
import { pageLocator } from './citationLabel'
import { type CitationSource, type CitationState, isNumbered } from './sources'

/** A line of the bibliography. `html` may come from elsewhere: clean it where it is drawn. */
export type BibliographyEntry = { html: string; number: number }

/** Parts that each end with a full stop, unless they have a sign of their own. */
const sentences = (...parts: string[]): string =>
  parts
    .filter(Boolean)
    .map((part) => (/[.?!](<\/em>|”|’)?$/.test(part) ? part : `${part}.`))
    .join(' ')

const emphasis = (words: string) => words && `<em>${words}</em>`
const around = (before: string, words: string, after = '') => words && `${before}${words}${after}`

/** The entry of a source in a style, as markup. */
export function formatBibliographyEntry(source: CitationSource, style: string): string {
  if (source.placeholder) return escapeMarkup(source.tag)
  const text = Object.fromEntries(
    Object.entries(source).map(([name, value]) => [name, escapeMarkup(String(value).trim())]),
  ) as Record<keyof CitationSource, string>
  const { title, year, container, edition, volume, issue, publisher, city, url, accessed } = text
  const people = escapeMarkup(formatBibliographyAuthors(parseCitationAuthors(source.author), style))
  const author = text.corporateAuthor || people
  const pages = escapeMarkup(source.pages.trim().replaceAll(/(\d)\s*-\s*(\d)/g, '$1–$2'))
  const locator = escapeMarkup(pageLocator(source.pages))
  const imprint = joinParts(': ', city, publisher)
  const isPart = container !== ''
  const issued = volume && issue ? `${volume}(${issue})` : volume || issue

  if (style === 'apa') {
    const date = `(${year || 'n.d.'})`
    const place = joinParts(', ', emphasis(container), issued, pages)
    const own = joinParts(' ', isPart ? title : emphasis(title), around('(', edition, ')'))
    // Without an author the title comes before the year.
    const begin = author ? [joinParts(' ', author, date), own] : [joinParts(' ', own, date)]
    return joinParts(' ', sentences(...begin, place, publisher), url)
  }
  if (style === 'mla') {
    const numbers = [around('vol. ', volume), around('no. ', issue), publisher, year, locator, url]
    const place = joinParts(', ', emphasis(container), edition, ...numbers)
    return sentences(author, isPart ? `“${sentences(title)}”` : emphasis(title), place, around('Accessed ', accessed))
  }
  if (style === 'harvard') {
    const begin = joinParts(' ', author, around('(', year, ')'))
    const place = joinParts(', ', emphasis(container), issued, locator)
    const seen = url && `Available at: ${url}${around(' (Accessed: ', accessed, ')')}`
    const own = isPart ? joinParts(', ', `‘${title}’`, place) : joinParts(', ', emphasis(title), edition)
    return sentences(joinParts(' ', begin, own), imprint, seen)
  }
  if (style === 'ieee') {
    const numbers = [around('vol. ', volume), around('no. ', issue), locator]
    const place = isPart
      ? joinParts(' ', joinParts(', ', author, `“${title},”`), joinParts(', ', emphasis(container), ...numbers, year))
      : joinParts(', ', author, emphasis(title), edition)
    const issuedBy = joinParts(', ', imprint, isPart ? '' : year)
    return sentences(place, issuedBy, around('[Online]. Available: ', url))
  }
  if (style.startsWith('iso690')) {
    const place = joinParts(', ', emphasis(container), around('vol. ', volume), around('no. ', issue), locator)
    const own = isPart ? title : emphasis(title)
    // By author and year the year stands with the author, as in the text.
    const isDated = style === 'iso690'
    const begin = isDated ? joinParts(', ', author, year) : author
    return sentences(
      begin,
      own,
      edition,
      place,
      joinParts(', ', imprint, isDated ? '' : year),
      around('Available from: ', url),
    )
  }
  const place = joinParts(' ', emphasis(container), joinParts(' ', volume, around('(', issue, ')')))
  return sentences(
    author,
    year,
    isPart ? `“${sentences(title)}”` : emphasis(title),
    edition,
    joinParts(': ', place, pages),
    imprint,
    url,
  )
}

/** The number of each source by its tag: they are counted as the text cites them. */
export function numberSources({ sources }: CitationState, citedTags: string[]): Map<string, number> {
  const known = new Set(sources.map(({ tag }) => tag))
  const cited = [...new Set(citedTags)].filter((tag) => known.has(tag))
  return new Map(cited.map((tag, index) => [tag, index + 1]))
}

/** The cited sources, in numbered styles by their numbers and otherwise by the alphabet. */
export function bibliographyEntries(state: CitationState, numbers: Map<string, number>): BibliographyEntry[] {
  const entries = state.sources.flatMap((source) => {
    const number = numbers.get(source.tag)
    return number ? [{ html: formatBibliographyEntry(source, state.style), number }] : []
  })
  const plain = new Map(entries.map((entry) => [entry, plainEntry(entry.html)]))
  return entries.toSorted((one, other) =>
    isNumbered(state.style)
      ? one.number - other.number
      : (plain.get(one) ?? '').localeCompare(plain.get(other) ?? '', undefined, { sensitivity: 'base' }),
  )
}

/** An entry without its markup. It is read in a page of its own, where nothing loads and nothing runs. */
const plainEntry = (html: string): string =>
  new DOMParser().parseFromString(html, 'text/html').body.textContent?.trim() ?? ''

/** A bibliography as ordinary text, where it must be one. */
export function bibliographyToBlocks({ attrs }: Node, schema: Schema): Node[] {
  const { heading, paragraph } = schema.nodes
  if (!paragraph) return []
  const written = (words: string) => (words ? schema.text(words) : null)
  const entries: BibliographyEntry[] = attrs.entries ?? []
  const blocks = entries.map(({ html, number }) => {
    const words = plainEntry(html)
    return paragraph.create(null, written(words && isNumbered(attrs.styleId) ? `[${number}] ${words}` : words))
  })
  if (attrs.title && heading) blocks.unshift(heading.create({ level: 2 }, written(attrs.title)))
  return blocks.length > 0 ? blocks : [paragraph.create()]
}
