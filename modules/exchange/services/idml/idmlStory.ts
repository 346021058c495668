/*
 * Reads a story into paragraphs of runs, each run with its complete look, and writes it out again
 * as the text of an element. readStory works out the look of the words from their styles once;
 * textOfStory can then be called for each page, as only the page number differs. The look that
 * most of the words share becomes that of the element, and the markup names just what departs from
 * it. Sizes are turned into pixels while reading, so nothing after that deals in points.
 */
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { canonicalFamilyKey, familyInMarkup, weightFromName } from '~/packages/core/documents/fontNames'
import { documentFonts } from '~/packages/core/documents/webFonts'
import { allWithin } from '~/modules/exchange/services/slides/officePackage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { findWorkspaceFont } from '~/shared/fonts/resolveFallbackFont'
import { firstSaid, type StyleChain } from './idmlStyles'
import type { Swatches } from './idmlSwatches'

/** Pixels of a design for one point of paper. */
export const perPoint = 96 / 72

/** Stands for the number of the page on which it is read. */
const pageNumber = '\uE018'

/**
 * Holds plain values only, since looks are compared by their written JSON.
 */
type Look = {
  family: string
  size: number
  weight: string
  style: string
  color: string
  /** In em. */
  spacing: number
  decoration: string
  capitals?: 'uppercase' | 'small-caps'
  position?: 'super' | 'sub'
}
type Run = { text: string; look: Look }
type Paragraph = {
  runs: Run[]
  align: NonNullable<CanvasElement['textAlign']>
  /**
   * In pixels, and already joined with the space after the paragraph before it.
   */
  before: number
  after: number
  /**
   * A multiple of the size of the letters, not a length.
   */
  lineHeight: number
}

export type Story = { paragraphs: Paragraph[] }

/**
 * Anything not listed is set to the left.
 */
const aligns: Record<string, Paragraph['align'] | undefined> = {
  CenterAlign: 'center',
  RightAlign: 'right',
  AwayFromBindingSide: 'right',
  LeftJustified: 'justify',
  CenterJustified: 'justify',
  RightJustified: 'justify',
  FullyJustified: 'justify',
}

const numberIn = (text: string | undefined, otherwise: number): number => {
  const value = Number.parseFloat(text ?? '')
  return Number.isFinite(value) ? value : otherwise
}
const round = (value: number, digits = 1) => Number(value.toFixed(digits))

/** The family as people here know it. */
function familyOf(name: string): string {
  // Names are compared by their key, so different spellings can meet. The fonts for documents are
  // asked first, then those of the workspace; a family known to neither keeps its name.
  const key = canonicalFamilyKey(name)
  return documentFonts.find((font) => canonicalFamilyKey(font) === key) ?? findWorkspaceFont(name)?.font_family ?? name
}

type Surroundings = { stylesOf: (reference: string | undefined) => StyleChain; swatches: Swatches }

function lookOf(chain: StyleChain, { swatches }: Surroundings): Look {
  const said = (name: string) => firstSaid(chain, name)
  const form = said('FontStyle') ?? 'Regular'
  const [capitals, position] = [said('Capitalization'), said('Position')]
  // What is left of the style name once the slant is taken out tells the weight. "Bold Italic"
  // leaves "Bold"; "Italic" leaves nothing and means 400.
  const word = form.replace(/italic|oblique/i, '').replaceAll(/[\s-]/g, '')
  // A size of 12 points becomes 16 pixels, and a tracking of 25 becomes 0.025 em. A text both
  // underlined and struck through keeps only the underline, as there is room for one decoration.
  return {
    family: familyOf(said('AppliedFont') ?? 'Golos Text'),
    size: round(numberIn(said('PointSize'), 12) * perPoint),
    weight: word ? weightFromName(word) : '400',
    style: /italic|oblique/i.test(form) ? 'italic' : 'normal',
    color: swatches.color(said('FillColor'), numberIn(said('FillTint'), -1)) ?? '#000000',
    spacing: round(numberIn(said('Tracking'), 0) / 1000, 3),
    decoration: said('Underline') === 'true' ? 'underline' : said('StrikeThru') === 'true' ? 'line-through' : 'none',
    capitals: capitals === 'AllCaps' ? 'uppercase' : capitals === 'SmallCaps' ? 'small-caps' : undefined,
    position: position === 'Superscript' ? 'super' : position === 'Subscript' ? 'sub' : undefined,
  }
}

const textOf = (content: Element): string =>
  Array.from(content.childNodes, (node) => {
    // The page number stands in the text as a processing instruction. It becomes a private mark
    // here, which the removal of control characters below leaves alone, and textOfStory puts the
    // number in its place.
    if (node.nodeType !== Node.PROCESSING_INSTRUCTION_NODE) return node.textContent ?? ''
    return node.textContent?.trim() === '18' ? pageNumber : ''
  })
    .join('')
    // Marks that only the layout program reads.
    .replaceAll(/\uFEFF|[^\P{Cc}\n\t]/gu, '')
    .replaceAll('\u2028', '\n')

/** What stands in a text without being part of it. */
const besides = new Set([
  'Footnote',
  'Note',
  'Properties',
  'Rectangle',
  'TextFrame',
  'Group',
  'Polygon',
  'Oval',
  'Change',
])

/** The paragraphs of a story, with the looks of their words. */
export function readStory(root: Element | undefined, surroundings: Surroundings): Story {
  const { stylesOf } = surroundings
  const paragraphs: Paragraph[] = []
  let runs: Run[] = []

  // Closes the paragraph gathered so far in runs and starts a new one. It is also called with no
  // runs, for an empty line, which then gets one empty run in the look of its paragraph so that it
  // keeps its height.
  function end(range: Element | undefined): void {
    const chain = range ? [range, ...stylesOf(range.getAttribute('AppliedParagraphStyle') ?? undefined)] : []
    const look = runs[0]?.look ?? lookOf(chain, surroundings)
    const said = (name: string) => firstSaid(chain, name)
    // A leading that is no number means automatic: then the percentage counts, with 120 giving
    // 1.2. A fixed leading of 18 points is 24 pixels, which makes 1.5 for letters of 16.
    const leading = Number.parseFloat(said('Leading') ?? '')
    const automatic = numberIn(said('AutoLeading'), 120) / 100
    const last = paragraphs.at(-1)
    // Both spaces between two paragraphs are added up in the later one: 12 points after and 6
    // before give 16 + 8 = 24 pixels. The first paragraph has no space above it.
    paragraphs.push({
      runs: runs.length ? runs : [{ text: '', look }],
      align: aligns[said('Justification') ?? ''] ?? 'left',
      before: last ? round(numberIn(said('SpaceBefore'), 0) * perPoint + last.after) : 0,
      after: numberIn(said('SpaceAfter'), 0) * perPoint,
      lineHeight: Number.isFinite(leading) ? round((leading * perPoint) / look.size, 2) : automatic,
    })
    // A new array, not an emptied one, because the paragraph just pushed holds the old one.
    runs = []
  }

  // Goes through the story in reading order and carries the paragraph range and the look down to
  // the words. Words outside a character range have no look and are passed over.
  function visit(node: Element, range: Element | undefined, look: Look | undefined): void {
    for (const child of node.children) {
      const { localName: name } = child
      if (name === 'Content') {
        const text = textOf(child)
        if (text && look) runs.push({ text, look })
      } else if (name === 'Br') end(range)
      else if (name === 'ParagraphStyleRange') visit(child, child, look)
      else if (name === 'CharacterStyleRange') {
        // What is said for the characters stands before what is said for the paragraph, so the
        // paragraph fills in only what they leave open.
        const own = [child, ...stylesOf(child.getAttribute('AppliedCharacterStyle') ?? undefined)]
        const around = range ? [range, ...stylesOf(range.getAttribute('AppliedParagraphStyle') ?? undefined)] : []
        visit(child, range, lookOf([...own, ...around], surroundings))
      } else if (name === 'Cell') {
        // The words of a table cell end as a paragraph of their own, otherwise those of
        // neighbouring cells would run together.
        visit(child, range, look)
        if (runs.length) end(range)
      } else if (!besides.has(name)) visit(child, range, look)
    }
  }
  if (root) visit(root, undefined, undefined)
  // The last paragraph ends with its story.
  if (runs.length) end(allWithin(root, 'ParagraphStyleRange').at(-1))
  return { paragraphs }
}

/**
 * Writes only the rules in which a run departs from the base. Capitals and position are written
 * whenever they are set, because baseOfLook does not pass them to the element.
 */
function markupOf({ text, look }: Run, base: Look): string {
  const rules = [
    look.size !== base.size && `font-size:${look.size}px`,
    look.color !== base.color && `color:${look.color}`,
    look.family !== base.family && `font-family:${familyInMarkup(look.family)}`,
    look.weight !== base.weight && `font-weight:${look.weight}`,
    look.style !== base.style && `font-style:${look.style}`,
    look.spacing !== base.spacing && `letter-spacing:${look.spacing}em`,
    look.decoration !== base.decoration && `text-decoration:${look.decoration}`,
    look.capitals === 'uppercase' && 'text-transform:uppercase',
    look.capitals === 'small-caps' && 'font-variant-caps:small-caps',
    look.position && `vertical-align:${look.position}`,
  ].filter(Boolean)
  // Escaping comes first; the other way round it would spoil the line breaks put in as markup.
  const words = escapeMarkup(text).replaceAll('\n', '<br>')
  return rules.length ? `<span style="${rules.join(';')}">${words}</span>` : words
}

/** The most common look of the words, which is that of the element as a whole. */
function mainLook(runs: Run[]): Look | undefined {
  const lengths = new Map<string, { look: Look; length: number }>()
  for (const { text, look } of runs) {
    // Equal looks are separate objects, one for each character range, so they are matched by what
    // they contain.
    const key = JSON.stringify(look)
    const known = lengths.get(key) ?? { look, length: 0 }
    // The added one lets empty runs count, so a story of blank lines still has a main look.
    lengths.set(key, { look, length: known.length + text.length + 1 })
  }
  // The sort is stable, so of two looks of equal length the earlier one wins.
  return [...lengths.values()].toSorted((one, other) => other.length - one.length)[0]?.look
}

/** What an element shows of a story, as if it had room for all of it. */
export function textOfStory({ paragraphs }: Story, page: string): Partial<CanvasElement> {
  const numbered = (text: string) => text.replaceAll(pageNumber, page)
  const shown = paragraphs.map(({ runs, ...paragraph }) => {
    return { ...paragraph, runs: runs.map((run) => ({ ...run, text: numbered(run.text) })) }
  })
  const runs = shown.flatMap((paragraph) => paragraph.runs)
  const main = mainLook(runs)
  const [first] = shown
  if (!main || !first) return {}
  // A line under or through the whole text could not be taken from some of its words.
  const isEven = runs.every(({ look }) => look.decoration === main.decoration)
  // With an uneven decoration the base has none, and each run that needs a line names its own.
  const base = isEven ? main : { ...main, decoration: 'none' }
  // Taken from the first paragraph that begins in the main size, so that a heading with its own
  // alignment does not set the rule for the body.
  const { align, lineHeight } = shown.find(({ runs }) => runs[0]?.look.size === base.size) ?? first
  const lines = shown.map((paragraph) => {
    const rules = [
      paragraph.align !== align && `text-align:${paragraph.align}`,
      paragraph.before > 0 && `margin-top:${paragraph.before}px`,
      paragraph.lineHeight !== lineHeight && `line-height:${paragraph.lineHeight}`,
    ].filter(Boolean)
    const words = paragraph.runs.map((run) => markupOf(run, base)).join('')
    return `<div${rules.length ? ` style="${rules.join(';')}"` : ''}>${words || '<br>'}</div>`
  })
  // The plain text has the same paragraphs as the markup, one to a line, and its page numbers are
  // filled in too.
  const text = shown.map(({ runs }) => runs.map((run) => run.text).join('')).join('\n')
  // A single paragraph without any markup inside needs no rich text, as the element's own look
  // says it all. A line break within it already makes it rich.
  const isPlain = lines.length === 1 && /^<div>[^<]*<\/div>$/.test(lines[0] ?? '')
  return {
    text,
    ...(!isPlain && { richText: lines.join('') }),
    ...baseOfLook(base),
    textAlign: align,
    lineHeight,
  }
}

/**
 * Spacing and decoration are left out where they have their ordinary value.
 */
const baseOfLook = (look: Look): Partial<CanvasElement> => ({
  fontFamily: look.family,
  fontSize: look.size,
  fontWeight: look.weight,
  fontStyle: look.style,
  fill: look.color,
  ...(look.spacing !== 0 && { letterSpacing: look.spacing }),
  ...(look.decoration !== 'none' && { textDecoration: look.decoration }),
})

/** Every typeface of a story in the forms that it uses. */
export const facesOf = ({ paragraphs }: Story) =>
  paragraphs.flatMap(({ runs }) =>
    runs.map(({ look }) => ({ family: look.family, weight: Number(look.weight), isItalic: look.style === 'italic' })),
  )
