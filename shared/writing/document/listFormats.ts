/** How the items of one level are counted. */
export type ListLevelFormat = { style: string; before: string; after: string; legal: boolean }

export const bullets: Record<string, string | undefined> = {
  disc: '•',
  circle: '◦',
  square: '▪',
  star: '✦',
  diamond: '❖',
  arrow: '➤',
  check: '✓',
}
const counterStyles = ['decimal', 'decimal-leading-zero', 'lower-alpha', 'upper-alpha', 'lower-roman', 'upper-roman']

const level = (style: string, after = '.', more: Partial<ListLevelFormat> = {}): ListLevelFormat => ({
  style,
  before: '',
  after: bullets[style] ? '' : after,
  legal: false,
  ...more,
})
const repeated = (styles: string[], after?: string) =>
  Array.from({ length: 9 }, (_, at) => level(styles[at % styles.length] ?? '', after))

export const numberedLevels = repeated(['decimal', 'lower-alpha', 'lower-roman', 'upper-alpha'])
export const bulletedLevels = repeated(['disc', 'circle', 'square'])

/** Custom formats as a list keeps them, completed with the usual ones; nothing where the text holds none. */
export function parseListLevelFormats(text: string | null | undefined): ListLevelFormat[] | undefined {
  // Most lists have none, and reading nothing as JSON takes as long as drawing one.
  if (!text) return undefined
  let stored: unknown
  try {
    stored = JSON.parse(text)
  } catch {
    return undefined
  }
  if (!Array.isArray(stored) || stored.length === 0) return undefined
  return numberedLevels.map((usual, index) => {
    const wanted: unknown = stored[index]
    if (typeof wanted !== 'object' || wanted === null) return usual
    const { style, before, after, legal }: { [field: string]: unknown } = { ...wanted }
    const isKnown = typeof style === 'string' && (style === 'none' || bullets[style] || counterStyles.includes(style))
    return {
      style: isKnown ? style : usual.style,
      before: typeof before === 'string' ? before : '',
      after: typeof after === 'string' ? after : '',
      legal: legal === true,
    }
  })
}

/** As a text within a style sheet: nothing in it can end the text, or the rule around it. */
const quoted = (text: string) =>
  `"${text.replace(/["\\<>\n\r\f]/g, (sign) => `\\${sign.codePointAt(0)?.toString(16)} `)}"`

const counterOf = (index: number, style: string) => `counter(${index === 0 ? 'list-item' : `doc-l${index}`}, ${style})`

/** What stands before the items of a level, for the `content` of a style sheet. */
export function levelMarkerContent(levels: ListLevelFormat[], index: number): string {
  const own = levels[index]
  if (!own || own.style === 'none') return 'none'
  const bullet = bullets[own.style]
  if (bullet) return quoted(bullet)
  const higher = own.legal ? levels.slice(0, index).map(({ style }, above) => `${counterOf(above, style)} "."`) : []
  const parts = [
    own.before && quoted(own.before),
    ...higher,
    counterOf(index, own.style),
    own.after && quoted(own.after),
  ]
  return parts.filter(Boolean).join(' ')
}

const legalLevels = (after: string) => [
  level('decimal', after),
  ...Array.from({ length: 8 }, () => level('decimal', after, { legal: true })),
]
const withBrackets = (style: string) => level(style, ')', { before: '(' })

/** Ways to number all levels of a list at once. */
export const listSchemes: Record<string, ListLevelFormat[]> = {
  paren: repeated(['decimal', 'lower-alpha', 'lower-roman'], ')'),
  legal: legalLevels('.'),
  'legal-plain': legalLevels(''),
  article: [
    level('upper-roman', '.', { before: 'Article ' }),
    level('decimal-leading-zero', '', { before: 'Section ', legal: true }),
    withBrackets('lower-alpha'),
    withBrackets('lower-roman'),
    ...['lower-alpha', 'decimal'].map((style) => level(style, ')')),
    ...['lower-alpha', 'lower-roman', 'decimal'].map((style) => level(style)),
  ],
  roman: [
    ...['upper-roman', 'upper-alpha', 'decimal'].map((style) => level(style)),
    ...['lower-alpha', 'lower-roman', 'decimal'].map((style) => level(style, ')')),
    ...['upper-roman', 'upper-alpha', 'decimal'].map((style) => level(style)),
  ],
  classic: repeated(['decimal', 'lower-alpha', 'lower-roman', 'upper-alpha']),
  symbol: repeated(['diamond', 'arrow', 'square']),
  'bullet-classic': bulletedLevels,
}

/** Ways to mark the top level alone. */
export const listStyles: Record<string, ListLevelFormat> = {
  ...Object.fromEntries(
    counterStyles.filter((style) => style !== 'decimal-leading-zero').map((style) => [style, level(style)]),
  ),
  'decimal-paren': level('decimal', ')'),
  'lower-alpha-paren': level('lower-alpha', ')'),
  none: level('none'),
  ...Object.fromEntries(Object.keys(bullets).map((style) => [style, level(style)])),
}

const nameOf = (index: number) => (index === 0 ? '--doc-list-marker' : `--doc-l${index}-fmt`)

/** The markers of all levels, as properties that a list hands down to its items. */
export const markerProperties = (levels: ListLevelFormat[]): string =>
  levels.map((_, index) => `${nameOf(index)}: ${levelMarkerContent(levels, index)}`).join('; ')

/** Where the marker of an item stands: before its first paragraph, or before its text where that has none around it. */
export const markerOf = (item: string): string =>
  `:is(${item} > p:first-child, ${item}:not(:has(> p:first-child)))::before`

/** Lists within lists, as texts from elsewhere have them: each deeper one has the next marker. */
const nestedRules = (scope: string, list: 'ul' | 'ol', levels: ListLevelFormat[]) =>
  levels.slice(1, 4).map(({ style, after }, at) => {
    const deeper = levelMarkerContent([level(style, after)], 0)
    return `${scope} ${Array.from({ length: at + 2 }, () => list).join(' ')} { ${nameOf(0)}: ${deeper} }`
  })

/** The rules that draw and count the markers of every list within `scope`. */
export function listRules(scope: string): string {
  const counters = (from: number) => Array.from({ length: 9 - from }, (_, at) => `doc-l${from + at}`).join(' ')
  const rules = [
    `${scope} ul { ${markerProperties(bulletedLevels)} }`,
    `${scope} ol { ${markerProperties(numberedLevels)} }`,
    ...nestedRules(scope, 'ul', bulletedLevels),
    ...nestedRules(scope, 'ol', numberedLevels),
    ...Object.entries(listSchemes).map(
      ([name, levels]) => `${scope} .list-scheme-${name} { ${markerProperties(levels)} }`,
    ),
    ...Object.entries(listStyles).map(
      ([name, top]) => `${scope} .list-style-${name} { ${nameOf(0)}: ${levelMarkerContent([top], 0)} }`,
    ),
    `${scope} li { counter-reset: ${counters(1)} }`,
    `${markerOf(`${scope} li`)} { content: var(${nameOf(0)}) }`,
    ...Array.from({ length: 8 }, (_, at) => at + 1).map((index) => {
      const item = `${scope} li[data-list-level="${index}"]`
      const reset = index < 8 ? ` counter-reset: ${counters(index + 1)};` : ' counter-reset: none;'
      return `${item} { --level: ${index}; counter-increment: list-item 0 doc-l${index};${reset} }\n${markerOf(item)} { content: var(${nameOf(index)}) }`
    }),
  ]
  // The number of an article is read aloud in the plain form within its sections.
  const section = `${scope} .list-scheme-article { --doc-l1-fmt: "Section " counter(list-item) "." counter(doc-l1, decimal-leading-zero) }`
  return [...rules, section].join('\n')
}
