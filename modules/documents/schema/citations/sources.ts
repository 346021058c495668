/** A work that documents refer to. Fields that its kind does not have are empty. */
export type CitationSource = typeof emptySource

export const emptySource = {
  /** A short name, by which the text finds it. */
  tag: '',
  type: 'misc',
  /** Only a name so far, in place of a source that is still to be described. */
  placeholder: false,
  /** Names of people, parted by ";". */
  author: '',
  corporateAuthor: '',
  title: '',
  shortTitle: '',
  year: '',
  /** The journal, book or website that it is a part of. */
  container: '',
  edition: '',
  volume: '',
  issue: '',
  pages: '',
  publisher: '',
  city: '',
  url: '',
  /** The day on which an address was looked at. */
  accessed: '',
}

export type SourceField = Exclude<keyof CitationSource, 'tag' | 'type' | 'placeholder'>

const always: SourceField[] = ['author', 'corporateAuthor', 'year', 'title', 'shortTitle']

/** What is asked of each kind of source, in its order. */
export const sourceKinds: Record<string, SourceField[]> = {
  book: [...always, 'edition', 'publisher', 'city', 'url'],
  chapter: [...always, 'container', 'edition', 'pages', 'publisher', 'city'],
  article: [...always, 'container', 'volume', 'issue', 'pages', 'url'],
  website: [...always, 'container', 'url', 'accessed'],
  report: [...always, 'publisher', 'city', 'url'],
  misc: [...always, 'publisher', 'url'],
}

export const citationStyles = {
  apa: 'APA',
  mla: 'MLA',
  chicago: 'Chicago',
  turabian: 'Turabian',
  harvard: 'Harvard',
  ieee: 'IEEE',
  iso690: 'ISO 690',
  iso690Numeric: 'ISO 690 (1)',
}
export type CitationStyle = keyof typeof citationStyles

export const isCitationStyle = (style: unknown): style is CitationStyle =>
  typeof style === 'string' && Object.hasOwn(citationStyles, style)

/** Styles whose citations show the number of a source, not who wrote it and when. */
export const isNumbered = (style: string): boolean => style === 'ieee' || style === 'iso690Numeric'

/** What a document knows of its sources, and how it cites them. */
export type CitationState = { sources: CitationSource[]; style: CitationStyle }

/** A source as it was stored, with every field. */
export function readSource(stored: unknown): CitationSource {
  const given: Record<string, unknown> = { ...Object(stored) }
  const kept = Object.entries(emptySource).filter(([name, usual]) => typeof given[name] === typeof usual)
  return { ...emptySource, ...Object.fromEntries(kept.map(([name]) => [name, given[name]])) }
}
