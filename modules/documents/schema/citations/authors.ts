export type AuthorName = { last: string; first: string; middle: string }

/** Parts with a sign between them; empty ones are left out with theirs. */
export const joinParts = (separator: string, ...parts: string[]): string => parts.filter(Boolean).join(separator)

function readName(text: string): AuthorName {
  const [last = '', given] = text.split(',').map((part) => part.trim())
  const words = (given ?? text).split(/\s+/).filter(Boolean)
  if (given !== undefined) return { last, first: words[0] ?? '', middle: words.slice(1).join(' ') }
  if (words.length < 2) return { last: words[0] ?? '', first: '', middle: '' }
  return { last: words.at(-1) ?? '', first: words[0] ?? '', middle: words.slice(1, -1).join(' ') }
}

/** The people of a source: "Kell, Ana B.; Ben Moss". */
export const parseCitationAuthors = (text: string | null | undefined): AuthorName[] =>
  (text ?? '')
    .split(';')
    .map((name) => name.trim())
    .filter(Boolean)
    .map(readName)

const given = ({ first, middle }: AuthorName) => joinParts(' ', first, middle)

/** "Jean-Paul B." as "J.-P. B." */
const initials = (name: AuthorName, separator = ' ') =>
  given(name)
    .split(/\s+/)
    .filter(Boolean)
    .map((word) =>
      word
        .split('-')
        .map((part) => part.replace(/^(.).*$/su, '$1.'))
        .join('-'),
    )
    .join(separator)

/** One phrase of several names. `comma` says from how many on one stands before the last word, too. */
function listNames(names: string[], conjunction: string, comma = Infinity): string {
  const last = names.at(-1) ?? ''
  if (names.length < 2) return last
  return `${names.slice(0, -1).join(', ')}${names.length >= comma ? ',' : ''} ${conjunction} ${last}`
}

const mostListed = 20

/** The people of a source as its entry in a bibliography begins. */
export function formatBibliographyAuthors(names: AuthorName[], style: string): string {
  const lastFirst = (name: AuthorName) => joinParts(', ', name.last, given(name))
  const firstLast = (name: AuthorName) => joinParts(' ', given(name), name.last)
  if (style === 'apa') {
    const written = names.map((name) => joinParts(', ', name.last, initials(name)))
    if (written.length <= mostListed) return listNames(written, '&', 2)
    return `${written.slice(0, mostListed - 1).join(', ')}, . . . ${written.at(-1)}`
  }
  if (style === 'harvard')
    return listNames(
      names.map((name) => joinParts(', ', name.last, initials(name, ''))),
      'and',
    )
  if (style === 'ieee')
    return listNames(
      names.map((name) => joinParts(' ', initials(name), name.last)),
      'and',
      3,
    )
  if (style.startsWith('iso690'))
    return listNames(
      names.map((name) => joinParts(', ', name.last.toLocaleUpperCase(), given(name))),
      'and',
    )
  const [first, ...others] = names
  if (!first) return ''
  if (style === 'mla' && others.length > 1) return `${lastFirst(first)}, et al.`
  return listNames([lastFirst(first), ...others.map(firstLast)], 'and', 2)
}

const inText: Record<string, { etAl: number; conjunction: string } | undefined> = {
  apa: { etAl: 3, conjunction: '&' },
  mla: { etAl: 3, conjunction: 'and' },
  harvard: { etAl: 4, conjunction: 'and' },
  chicago: { etAl: 4, conjunction: 'and' },
  turabian: { etAl: 4, conjunction: 'and' },
  iso690: { etAl: 3, conjunction: 'and' },
}

/** The people of a source where the text cites it: their last names. */
export function formatInTextAuthors(names: AuthorName[], style: string): string {
  const { etAl, conjunction } = inText[style] ?? { etAl: Infinity, conjunction: 'and' }
  const [first] = names
  if (first && names.length >= etAl) return `${first.last} et al.`
  return listNames(
    names.map(({ last }) => last),
    conjunction,
    style === 'harvard' ? Infinity : 3,
  )
}
