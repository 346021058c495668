import { formatInTextAuthors, joinParts, parseCitationAuthors } from './authors'
import { type CitationSource, isNumbered, readSource } from './sources'

/** What one place in the text says differently of its source. */
export type CitationOptions = {
  pages?: string
  prefix?: string
  suffix?: string
  suppressAuthor?: boolean
  suppressYear?: boolean
  suppressTitle?: boolean
}

/** "12" as "p. 12" and "12-14" as "pp. 12–14"; what begins with a word stands as it was typed. */
export function pageLocator(pages: string): string {
  const typed = pages.trim()
  if (!/^\d/.test(typed)) return typed
  return `${/\d\s*[-–,&]\s*\d/.test(typed) ? 'pp.' : 'p.'} ${typed.replaceAll(/(\d)\s*-\s*(\d)/g, '$1–$2')}`
}

/** How a source shows where the text cites it. */
export function formatCitationLabel(
  source: CitationSource,
  style: string,
  options: CitationOptions & { number?: number } = {},
): string {
  if (source.placeholder) return `(${source.tag})`
  const { prefix = '', suffix = '', suppressAuthor, suppressYear, suppressTitle } = options
  const pages = (options.pages ?? '').trim()
  const locator = pageLocator(pages)
  if (isNumbered(style)) {
    const inner = joinParts(', ', String(options.number ?? 1), locator)
    return joinParts(' ', prefix, style === 'ieee' ? `[${inner}]` : `(${inner})`, suffix)
  }
  const author = suppressAuthor
    ? ''
    : source.corporateAuthor || formatInTextAuthors(parseCitationAuthors(source.author), style)
  const year = suppressYear ? '' : source.year
  const lead = author || (suppressAuthor || suppressTitle ? '' : source.shortTitle || source.title)
  const isPlain = !suppressAuthor && !suppressYear && !suppressTitle
  const bodies: Record<string, string | undefined> = {
    mla: joinParts(' ', lead, pages),
    chicago: joinParts(', ', joinParts(' ', lead, year), pages),
    turabian: joinParts(', ', joinParts(' ', lead, year), pages),
    iso690: joinParts(', ', joinParts(' ', lead, year), locator),
  }
  const body = (bodies[style] ?? joinParts(', ', lead, year, locator)) || (isPlain ? source.tag : '')
  return joinParts(' ', prefix, body && `(${body})`, suffix)
}

/** A short name for a source that none has yet: three letters and the year, as "Kel20". */
export function generateCitationTag(source: Partial<CitationSource>, existing: string[]): string {
  const { author, corporateAuthor, title, year } = readSource(source)
  const named = parseCitationAuthors(author)[0]?.last || corporateAuthor || title || 'Src'
  const base = named.replaceAll(/[^a-z0-9]/gi, '').slice(0, 3) || 'Src'
  const tag = `${base}${year.replaceAll(/\D/g, '').slice(-2)}`
  const taken = new Set(existing)
  const letters = Array.from({ length: 26 }, (_, index) => String.fromCharCode(97 + index))
  return ['', ...letters].map((letter) => `${tag}${letter}`).find((free) => !taken.has(free)) ?? `${tag}${taken.size}`
}
