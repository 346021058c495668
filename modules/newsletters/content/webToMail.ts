import { table } from '~/modules/newsletters/blocks/newsletterBlocks'

export type Block = { content: string; styles: string }
type Rules = Map<string, Map<string, string>>
type Pattern = { pattern: '2-column' | '3-column' | '4-column' | 'hero-split' | 'unknown'; columnCount: number }

const fonts = "'Golos Text',Arial,sans-serif"
const [largestCorner, largestHeading, mostColumns] = [16, 36, 4]
const letters = new Set(['P', 'H1', 'H2', 'H3', 'H4', 'H5', 'H6', 'LI', 'TD', 'TH', 'BLOCKQUOTE', 'A', 'SPAN'])

/** Declarations between semicolons that stand in no brackets. */
function declarationsIn(text: string): [string, string][] {
  return text.split(/;(?![^(]*\))/).flatMap((part): [string, string][] => {
    const at = part.indexOf(':')
    const [name, value] = [part.slice(0, at).trim().toLowerCase(), part.slice(at + 1).trim()]
    return at > 0 && name && value ? [[name, value]] : []
  })
}

/** The rules of a style sheet by their selectors, without those for certain screens. */
export function parseCssRules(css: string): Rules {
  const rules: Rules = new Map()
  const plain = css.replace(/\/\*[^]*?\*\//g, '').replace(/\s+/g, ' ')
  let isWithin = false
  for (const piece of plain.split('}').map((one) => one.trim())) {
    // The piece after the last rule of such a block is empty: that ends it.
    if (!piece) isWithin = false
    else if (piece.startsWith('@')) isWithin = (piece.match(/\{/g)?.length ?? 0) > 0
    else if (!isWithin) {
      const [selector = '', body = ''] = piece.split('{').map((part) => part.trim())
      const declarations = declarationsIn(body)
      if (!selector || declarations.length === 0) continue
      rules.set(selector, new Map([...(rules.get(selector) ?? []), ...declarations]))
    }
  }
  return rules
}

const patternOf = (count: number): Pattern => {
  const columnCount = Math.min(count, mostColumns)
  return columnCount < 2
    ? { pattern: 'unknown', columnCount: 0 }
    : { pattern: `${columnCount as 2 | 3 | 4}-column`, columnCount }
}

/** How many columns a grid has, by its template; two of different width with a picture are an opening. */
export function detectColumnPattern(template: string, html: string): Pattern {
  const plain = template
    .replace(/\s+/g, ' ')
    .replace(/minmax\([^,()]*,\s*([^()]+)\)/g, '$1')
    .trim()
  const repeated = /^repeat\(\s*(\d+)\s*,/.exec(plain)?.[1]
  if (repeated) return patternOf(Number(repeated))
  const tracks = plain.split(' ').filter((track) => /^[\d.]+(fr|px|%)$|^auto$/.test(track))
  const isUneven = tracks.some((track) => track !== tracks[0])
  if (tracks.length === 2 && isUneven && tracks.every((track) => track.endsWith('fr')) && /<img\b/i.test(html))
    return { pattern: 'hero-split', columnCount: 2 }
  return patternOf(tracks.length)
}

/** What mail programs don't know, or take amiss. */
const unknown =
  /^(position|top|left|right|bottom|z-index|float|transform|transition|animation|display|inset|gap|(row|column)-gap|flex|grid|align-|justify-|place-|order|box-|overflow|--|-webkit|orphans|widows|white-space|text-wrap)/

/** Writes the rules into the elements that they select. What stands in an element itself holds over them. */
function writeInline(body: HTMLElement, rules: Rules): void {
  const own = new Map(
    [...body.querySelectorAll<HTMLElement>('[style]')].map((element) => [element, element.getAttribute('style')]),
  )
  for (const [selector, declarations] of rules) {
    let found: HTMLElement[] = []
    try {
      found = [...body.querySelectorAll<HTMLElement>(selector)]
    } catch {
      // Some selectors only their own browser knows.
    }
    for (const element of found) for (const [name, value] of declarations) element.style.setProperty(name, value)
  }
  for (const [element, style] of own)
    for (const [name, value] of declarationsIn(style ?? '')) element.style.setProperty(name, value)
}

/** Keeps of the inline styles what mail programs show as it is meant. */
export function normalizeEmailStyles(body: HTMLElement): void {
  const lower = (element: HTMLElement, name: string, most: number) => {
    if (parseFloat(element.style.getPropertyValue(name)) > most) element.style.setProperty(name, `${most}px`)
  }
  for (const element of body.querySelectorAll<HTMLElement>('*')) {
    for (const name of Array.from(element.style)) if (unknown.test(name)) element.style.removeProperty(name)
    lower(element, 'border-radius', largestCorner)
    if (/^H[12]$/.test(element.tagName)) lower(element, 'font-size', largestHeading)
    if (letters.has(element.tagName) && !element.style.fontFamily) element.style.fontFamily = fonts
    if (element.tagName === 'IMG') {
      element.style.removeProperty('height')
      element.removeAttribute('height')
      element.removeAttribute('srcset')
      element.style.cssText += ';display:block;max-width:100%;height:auto'
    }
    if (!element.getAttribute('style')) element.removeAttribute('style')
    if (element.className !== 'mail-column') element.removeAttribute('class')
  }
}

const cell = (width: string, content: string, style = 'padding:9px', align = 'top') =>
  `<td class="mail-column" width="${width}" valign="${align}" style="${style};font-family:${fonts}">${content}</td>`

/** The template of what stands in columns: a grid, or a few boxes side by side. */
function columnsOf({ style, children }: HTMLElement): string | undefined {
  const { display, flexDirection, gridTemplateColumns } = style
  if (children.length < 2) return undefined
  if (detectColumnPattern(gridTemplateColumns, '').columnCount > 1) return gridTemplateColumns
  const isRow = display.endsWith('flex') && !flexDirection.startsWith('column') && children.length <= mostColumns
  return isRow && [...children].every((child) => child.children.length > 0)
    ? `repeat(${children.length}, 1fr)`
    : undefined
}

/** What stands before an element, or after it, up to the section around it. */
function beside(section: Element, element: Element, way: 'previousElementSibling' | 'nextElementSibling'): string {
  const parts: string[] = []
  for (let one: Element | null = element; one && one !== section; one = one.parentElement)
    for (let next = one[way]; next; next = next[way]) parts.push(next.outerHTML)
  return (way === 'previousElementSibling' ? parts.toReversed() : parts).join('')
}

export function buildColumnTable(grid: Element, count: number): string {
  const children = [...grid.children].map((child) => child.outerHTML)
  const width = `${Math.floor(100 / count)}%`
  const rows = Array.from({ length: Math.ceil(children.length / count) }, (_, row) => {
    const cells = Array.from({ length: count }, (__, index) => cell(width, children[row * count + index] ?? ''))
    return `<tr>${cells.join('')}</tr>`
  })
  return `<table ${table}><tbody>${rows.join('')}</tbody></table>`
}

export function buildHeroSplitTable(grid: Element): string {
  const [first = '', second = ''] = [...grid.children].map((child) => child.outerHTML)
  const halves = cell('55%', first, 'padding:18px', 'middle') + cell('45%', second, 'padding:18px', 'middle')
  return `<table ${table}><tbody><tr>${halves}</tr></tbody></table>`
}

/** The markup of a section with a table in the place of each grid. */
function withTables(section: HTMLElement): string {
  const grid = [section, ...section.querySelectorAll<HTMLElement>('*')].find(columnsOf)
  if (!grid) return section.innerHTML
  const { pattern, columnCount } = detectColumnPattern(columnsOf(grid) ?? '', grid.innerHTML)
  const rest = section.ownerDocument.createElement('div')
  rest.innerHTML = beside(section, grid, 'nextElementSibling')
  const made = pattern === 'hero-split' ? buildHeroSplitTable(grid) : buildColumnTable(grid, columnCount)
  return beside(section, grid, 'previousElementSibling') + made + (rest.innerHTML && withTables(rest))
}

function sectionTable(section: HTMLElement): string {
  const { backgroundColor, color, textAlign } = section.style
  const look = Object.entries({ 'background-color': backgroundColor, color, 'text-align': textAlign })
  const style = look.flatMap(([name, value]) => (value ? [`;${name}:${value}`] : [])).join('')
  const content = section.tagName === 'TABLE' ? section.outerHTML : withTables(section)
  return `<table ${table}><tbody><tr><td style="padding:16px 24px${style}">${content}</td></tr></tbody></table>`
}

/** What was made for the web as tables, which mail programs show in columns, too. */
export function convertBlockToEmailTables({ content, styles }: Block): string {
  const { body } = new DOMParser().parseFromString(content, 'text/html')
  writeInline(body, parseCssRules(styles))
  // What only wraps all of it says nothing.
  let root: HTMLElement = body
  for (;;) {
    const [inner] = root.children
    const isWrapper = root.children.length === 1 && /^(DIV|MAIN|ARTICLE)$/.test(inner?.tagName ?? '')
    if (!isWrapper || !(inner instanceof HTMLElement) || inner.style.backgroundColor) break
    if (columnsOf(inner) || inner.children.length < 2) break
    root = inner
  }
  const sections: HTMLElement[] = []
  let loose: HTMLElement | undefined
  for (const node of Array.from(root.childNodes)) {
    if (node instanceof HTMLElement && /^(SECTION|HEADER|FOOTER|MAIN|ARTICLE|DIV|TABLE)$/.test(node.tagName)) {
      sections.push(node)
      loose = undefined
    } else if (node.textContent?.trim() || node instanceof HTMLElement) {
      if (!loose) sections.push((loose = body.ownerDocument.createElement('div')))
      loose.append(node)
    }
  }
  body.innerHTML = sections.map(sectionTable).join('')
  normalizeEmailStyles(body)
  return body.innerHTML
}
