/*
 * Turns the HTML of a document into a Word file by walking its elements and mapping each block to
 * paragraphs, tables and fields of the docx library. writeDocx parses the text, numbers its notes
 * and places its comments, then writes section by section through blocksOf and blockOf, which call
 * each other for whatever is nested. One mutable Writing goes along: it gathers the list
 * numberings and carries flags from one block to the next paragraph. Blocks therefore have to be
 * written in reading order, and the numberings may be read only after the last section.
 */
import {
  AlignmentType,
  Bookmark,
  BorderStyle,
  type IBorderOptions,
  BuilderElement,
  Document,
  FileChild,
  HeadingLevel,
  type INumberingOptions,
  type IParagraphOptions,
  LevelFormat,
  LineRuleType,
  Packer,
  Paragraph,
  SectionType,
  SimpleField,
  Table,
  TableCell,
  TableLayoutType,
  TableOfContents,
  TableRow,
  TabStopType,
  LeaderType,
  TextRun,
  WidthType,
} from 'docx'
import { languageWritten } from '~/packages/core/languages/languageWritten'
import { spellingOf } from '~/packages/core/languages/spellingOf'
import { bulletedLevels, bullets, type ListLevelFormat, numberedLevels } from '~/shared/writing/document/listFormats'
import { levelOfItem, listLevelsOf } from '~/shared/writing/document/listLabels'
import { paperOf, readSectionSettings, settingsOfSection, textWidth } from '~/shared/writing/document/pageSettings'
import { placeComments } from './docxComments'
import { buildHeadersFooters } from './docxMargins'
import {
  type DocxContext,
  type DocxStyle,
  isFromRight,
  makeDocxRun,
  normalizeDocxColor,
  runsOf,
  twips,
} from './docxRuns'
import { type DocumentSnapshot, type FilePicture, quoteTag, type TextComment } from './snapshot'
import { spanOf, tableColumnWidths } from './tableWidths'

/**
 * Word measures paper, margins, indents and tab stops in twips, twentieths of a point: 72 points
 * make 1440 of them.
 */
const inch = 1440
const usualFont = 'Calibri'
const lineColor = 'D9D7D2'
const contentsIndent = 240

const formats: Record<string, (typeof LevelFormat)[keyof typeof LevelFormat]> = {
  decimal: LevelFormat.DECIMAL,
  'decimal-leading-zero': LevelFormat.DECIMAL_ZERO,
  'lower-alpha': LevelFormat.LOWER_LETTER,
  'upper-alpha': LevelFormat.UPPER_LETTER,
  'lower-roman': LevelFormat.LOWER_ROMAN,
  'upper-roman': LevelFormat.UPPER_ROMAN,
  none: LevelFormat.NONE,
}

type NumberingDefinition = INumberingOptions['config'][number]

/**
 * Each level stands 420 twips further in than the one above, with its mark hanging in that room.
 * listAsDocx and quoted count with the same 420, so a change here has to be made there too.
 */
function definitionOf(reference: string, levels: ListLevelFormat[], start = 1): NumberingDefinition {
  return {
    reference,
    levels: levels.map(({ style, before, after, legal }, level) => {
      const bullet = bullets[style]
      // In Word "%1" stands for the number of the outermost level. At level 2 the array is %1, %2,
      // %3: a legal level keeps all three and, with "." after it, reads "%1.%2.%3."; any other
      // keeps "%3" alone.
      const numbers = Array.from({ length: level + 1 }, (_, at) => `%${at + 1}`).slice(legal ? 0 : level)
      // Only the outermost level takes the start of the list, deeper ones begin at 1. A style that
      // is neither a bullet nor in formats is counted in decimals.
      return {
        level,
        format: bullet ? LevelFormat.BULLET : (formats[style] ?? LevelFormat.DECIMAL),
        text: bullet ?? (style === 'none' ? '' : `${before}${numbers.join('.')}${after}`),
        start: level === 0 ? start : 1,
        isLegalNumberingStyle: legal && level > 0 && style === 'decimal',
        alignment: AlignmentType.LEFT,
        style: { paragraph: { indent: { left: 420 * (level + 1), hanging: 420 } } },
      }
    }),
  }
}

/** What all of a document shares while it is written. */
type Writing = DocxContext & {
  /**
   * Keyed by kind for usual lists, and by levels and start as JSON for the others.
   */
  numberings: Map<string, NumberingDefinition>
  /**
   * An object rather than a plain number, because within() copies Writing for cells: the copy
   * still points to the same count, so lists inside and outside of tables never get the same
   * instance.
   */
  lists: { count: number }
  /** Of the page, in inches: tab stops count from its edge. */
  marginLeft: number
  /** The next paragraph begins a page. */
  isBreaking: boolean
  /** The next paragraph stands below a table, which keeps no room itself. */
  isBelowTable: boolean
  /**
   * While it is set, paragraph() adds the line at the side and tableAsDocx moves tables in.
   */
  isQuoted: boolean
  /** Within a cell, which takes paragraphs and tables alone. */
  isInCell: boolean
}

/** For what stands in a box of its own. */
const within = (writing: Writing): Writing => ({
  ...writing,
  isBreaking: false,
  isBelowTable: false,
  isQuoted: false,
  isInCell: true,
})

/** What stands in a cell, which ends with a paragraph. */
function cellOf(blocks: FileChild[]): (Paragraph | Table)[] {
  // Contents and quote blocks are dropped here, so blockOf avoids making them within a cell. An
  // empty cell gets its paragraph too, as the last of no blocks is undefined.
  const inner = blocks.filter((block) => block instanceof Paragraph || block instanceof Table)
  return inner.at(-1) instanceof Paragraph ? inner : [...inner, new Paragraph('')]
}

/** Lists with the usual marks share a numbering of their kind, and each of them counts by itself. */
function numberingOf(list: HTMLElement, writing: Writing): { reference: string; instance: number } {
  const isOrdered = list.localName === 'ol'
  const levels = listLevelsOf(list)
  const first = list.querySelector<HTMLElement>(':scope > li')
  // Above an item that stands deeper there is none yet: a word processor takes the number that would come next.
  const isDeeper = first !== null && levelOfItem(first) > 0
  // A missing, unreadable or zero start counts as 1. Such a list whose first item stands deeper
  // starts at 0, and so gets a numbering of its own even with the usual marks.
  const start = (Number(list.getAttribute('start')) || 1) - (isDeeper ? 1 : 0)
  const key = JSON.stringify([levels, start])
  const isUsual = start === 1 && JSON.stringify(levels) === JSON.stringify(isOrdered ? numberedLevels : bulletedLevels)
  const kind = isOrdered ? 'auto-ol' : 'auto-ul'
  const known = writing.numberings.get(isUsual ? kind : key)
  // The map only grows, so its size makes a name that no earlier definition has, such as
  // "auto-ol-3".
  const definition = known ?? definitionOf(isUsual ? kind : `${kind}-${writing.numberings.size}`, levels, start)
  writing.numberings.set(isUsual ? kind : key, definition)
  // Lists may share a definition, but a new instance for each call makes Word begin to count
  // again.
  writing.lists.count += 1
  return { reference: definition.reference, instance: writing.lists.count }
}

const quoteIndent = 300

/** The line at the side of a quote, which stands at the same place for all that is in it. */
function quoted({ heading, numbering, indent }: IParagraphOptions): IParagraphOptions {
  const level = numbering ? numbering.level : 0
  // Word draws the line as many points left of the text as space says, and 420 twips are 21
  // points. A plain paragraph begins at 300 twips with a space of 10; an item at level 1 has its
  // mark at 1140 - 420 = 720 with a space of 31. Both lines come out at 100 twips. The format
  // takes no space above 31.
  const left = quoteIndent + (numbering ? 420 * (level + 1) : Number(indent?.left ?? 0))
  return {
    ...(!heading && { style: 'Quote' }),
    indent: { left, ...(numbering && { hanging: 420 }) },
    border: {
      left: { style: BorderStyle.SINGLE, size: 18, color: 'C5C3BF', space: Math.min(31, 10 + 21 * level) },
    },
  }
}

/** A quote is kept together, as somebody may bring the file in again. */
class QuoteBlock extends FileChild {
  constructor(children: FileChild[]) {
    // A content control of Word: sdtPr describes it and sdtContent holds the blocks. Its tag is
    // what marks it as a quote.
    super('w:sdt')
    const tag = { name: 'w:tag', attributes: { val: { key: 'w:val', value: quoteTag } } }
    // Keeps Word from drawing a frame around the control when somebody clicks into the quote.
    const look = { name: 'w15:appearance', attributes: { val: { key: 'w15:val', value: 'hidden' } } }
    this.root.push(
      new BuilderElement({ name: 'w:sdtPr', children: [new BuilderElement(tag), new BuilderElement(look)] }),
      new BuilderElement({ name: 'w:sdtContent', children }),
    )
  }
}

/**
 * Uses up the flags that wait in writing: the first paragraph made after a break or a table takes
 * them. Call it in the order in which paragraphs stand in the file, or the break lands on the
 * wrong one.
 */
function paragraph(options: IParagraphOptions, writing: Writing): Paragraph {
  const { isBreaking, isBelowTable, isQuoted } = writing
  // Changes the shared object itself, after its flags were read. Room below a table is added to
  // the spacing given: an item with 60 after it gets 200 before and 60 after.
  Object.assign(writing, { isBreaking: false, isBelowTable: false })
  return new Paragraph({
    ...options,
    ...(isQuoted && quoted(options)),
    ...(isBreaking && { pageBreakBefore: true }),
    ...(isBelowTable && { spacing: { before: 200, ...options.spacing } }),
  })
}

const alignments: Record<string, IParagraphOptions['alignment']> = {
  left: AlignmentType.LEFT,
  center: AlignmentType.CENTER,
  right: AlignmentType.RIGHT,
  justify: AlignmentType.JUSTIFIED,
}

const sideOf = (element: Element): IParagraphOptions => (isFromRight(element) ? { bidirectional: true } : {})

/** A picture says itself where it stands in its line. In the file its paragraph does, if nothing else is there. */
function sideOfPicture(element: HTMLElement) {
  // With words beside the picture, or with text flowing around it, the answer is undefined and
  // shapeOf goes by the alignment of the text instead.
  const picture = element.querySelector<HTMLElement>('[data-image-wrapper]')
  if (!picture || element.textContent?.trim()) return undefined
  const { wrap = 'inline', position = 'center' } = picture.dataset
  return wrap === 'inline' ? alignments[position] : undefined
}

/**
 * Stops are stored in inches from the edge of the page, while Word counts from the margin. With a
 * margin of 1, "3 4.5" becomes 2 and 3.5 inches, that is 2880 and 5040 twips. An indent of 2
 * becomes 1440 twips, half an inch for each step.
 */
function shapeOf(element: HTMLElement, marginLeft = 0): IParagraphOptions {
  const indent = Number(element.dataset.indent) || 0
  const stops = (element.dataset.tabStops ?? '').split(' ').map(Number).filter(Boolean)
  return {
    ...sideOf(element),
    alignment: sideOfPicture(element) ?? alignments[element.style.textAlign],
    ...(indent > 0 && { indent: { left: indent * 720 } }),
    ...(stops.length > 0 && {
      tabStops: stops.map((stop) => ({ type: TabStopType.LEFT, position: Math.round((stop - marginLeft) * inch) })),
    }),
  }
}

const isBlock = (node: Node) =>
  node instanceof HTMLElement && /^(p|h\d|ul|ol|table|div|blockquote|pre|hr|section|figure)$/.test(node.localName)

/** The items of a list, each at its level, and what stands below their first lines. */
export function listAsDocx(list: HTMLElement, baseLevel: number, writing: Writing): Paragraph[] {
  const isTasks = list.dataset.type === 'taskList'
  const numbering = numberingOf(list, writing)
  return Array.from(list.children).flatMap((item): Paragraph[] => {
    if (!(item instanceof HTMLElement) || item.localName !== 'li') return []
    // Word knows nine levels, 0 to 8. Items that stand deeper stay at the last.
    const level = Math.min(8, baseLevel + levelOfItem(item))
    // The content of a task is looked for in a div directly within its item, and in the item
    // itself where there is none.
    const holder = (isTasks && item.querySelector<HTMLElement>(':scope > div')) || item
    const nested = Array.from(holder.children).filter((child) => /^(ul|ol)$/.test(child.localName)) as HTMLElement[]
    const lines = Array.from(holder.children).filter((child): child is HTMLElement => child.localName === 'p')
    const [first, ...rest] = lines
    // For items whose words stand in no paragraph: "One" followed by a nested list leaves "One"
    // here. The blocks are removed from a copy, since the nested lists are still to be read from
    // the original.
    const own = holder.cloneNode(true) as HTMLElement
    for (const child of Array.from(own.children)) if (isBlock(child)) child.remove()
    const runs = runsOf(first ?? own, {}, writing)
    const box = makeDocxRun(item.dataset.checked === 'true' ? '☑ ' : '☐ ', {})
    // Lines up with the words of a numbered item, 840 twips at level 1, so that further lines of
    // an item stand below its first and not below its mark.
    const indent = { left: 420 * (level + 1) }
    return [
      paragraph(
        {
          ...shapeOf(first ?? own),
          children: isTasks ? [box, ...runs] : runs,
          ...(isTasks ? { indent } : { numbering: { ...numbering, level } }),
          spacing: { after: 60 },
        },
        writing,
      ),
      ...rest.map((line) => paragraph({ ...shapeOf(line), indent, children: runsOf(line, {}, writing) }, writing)),
      ...nested.flatMap((inner) => listAsDocx(inner, level + 1, writing)),
    ]
  })
}

const none = { style: BorderStyle.NONE, size: 0, color: 'auto' }
const thin: IBorderOptions = { style: BorderStyle.SINGLE, size: 4, color: lineColor }

const lineKinds: { [kind: string]: typeof thin.style | undefined } = {
  double: BorderStyle.DOUBLE,
  dashed: BorderStyle.DASHED,
  dotted: BorderStyle.DOTTED,
}

/**
 * Reads a line as CSS writes it, such as "2px solid red". Word counts in eighths of a point and a
 * pixel is three quarters of a point, hence 6 for each pixel: 2 pixels give 12. "none" takes a
 * line away, while undefined leaves the cell to the lines of the table.
 */
function borderOf(text: string) {
  const [, width, style = '', color] = /^([\d.]+)px (\w+) (.+)$/.exec(text) ?? []
  if (style === 'none' || text === 'none') return none
  return width
    ? {
        style: lineKinds[style] ?? thin.style,
        size: Math.max(2, Math.round(Number(width) * 6)),
        color: normalizeDocxColor(color) ?? lineColor,
      }
    : undefined
}

/** A table with its columns, joined cells, lines and colours; undefined for one without rows. */
export function tableAsDocx(table: HTMLTableElement, writing: Writing): Table | undefined {
  const rows = Array.from(table.rows)
  if (rows.length === 0) return undefined
  // The row that reaches furthest decides, with each cell counted as often as it spans columns.
  const count = Math.max(...rows.map((row) => Array.from(row.cells).reduce((sum, cell) => sum + spanOf(cell), 0)))
  const known = tableColumnWidths(table, count) ?? Array.from({ length: count }, () => writing.width / count)
  // Tables are made narrower to fit, never wider. Two columns of 400 in a width of 600 get a scale
  // of 600 / 800 = 0.75 and become 300 each.
  const scale = Math.min(1, writing.width / known.reduce((sum, width) => sum + width, 0))
  const columnWidths = known.map((width) => twips(width * scale))
  // Within a quote the table moves in by the indent and loses the same from its width, so that its
  // right edge stays at that of the text.
  return new Table({
    width: writing.isQuoted
      ? { size: twips(writing.width) - quoteIndent, type: WidthType.DXA }
      : { size: 100, type: WidthType.PERCENTAGE },
    ...(writing.isQuoted && { indent: { size: quoteIndent, type: WidthType.DXA } }),
    columnWidths,
    ...(isFromRight(table) && { visuallyRightToLeft: true }),
    layout: TableLayoutType.FIXED,
    borders: { top: none, left: none, right: none, insideVertical: none, bottom: thin, insideHorizontal: thin },
    rows: rows.map((row) => {
      // Without a readable height this is NaN, which fails the comparison below, and the row is as
      // high as its content. A given height is a minimum, so long text still fits.
      const height = Number.parseFloat(row.dataset.rowHeight ?? '')
      // A row stays whole on one page. Only a row made of header cells alone is repeated at the
      // top of further pages.
      return new TableRow({
        cantSplit: true,
        tableHeader: row.cells.length > 0 && Array.from(row.cells).every((cell) => cell.localName === 'th'),
        ...(height > 0 && { height: { value: twips(height), rule: 'atLeast' } }),
        children: Array.from(row.cells).map((cell) => {
          const { backgroundColor, verticalAlign, borderTop, borderRight, borderBottom, borderLeft } = cell.style
          const fill = normalizeDocxColor(backgroundColor)
          // The cell works on a copy with its flags cleared, so a page break that waits outside is
          // not used up by the first paragraph in here.
          const inner = blocksOf(cell, within(writing), cell.localName === 'th' ? { bold: true } : {})
          return new TableCell({
            columnSpan: spanOf(cell),
            rowSpan: spanOf(cell, 'rowspan'),
            margins: { top: 60, bottom: 60, left: 90, right: 90 },
            ...(fill && { shading: { type: 'clear', fill } }),
            ...(/^(middle|bottom)$/.test(verticalAlign) && {
              verticalAlign: verticalAlign === 'middle' ? 'center' : 'bottom',
            }),
            borders: {
              top: borderOf(borderTop),
              right: borderOf(borderRight),
              bottom: borderOf(borderBottom),
              left: borderOf(borderLeft),
            },
            children: cellOf(inner),
          })
        }),
      })
    }),
  })
}

/** By which the lines of the contents lead to headings. Names that begin with "_" are hidden there. */
const anchorOf = (id: string) => `_Toc${id.replaceAll(/\W/g, '').slice(0, 32)}`

/** The name of a picture, whose number goes on counting there. */
function captionOf(element: HTMLElement, writing: Writing): Paragraph {
  const { label = '', number = '1', numberText = number, excludeLabel } = element.dataset
  const words = element.querySelector('.doc-caption-text') ?? element
  // The field can show only a plain number. Where the number is shown in another way, say 3 as
  // "III", it is written as text and Word does not renew it.
  const isCounted = label !== '' && numberText === number
  // A space would end the name within the field, so "My Figure" becomes "My_Figure".
  // contentsAsDocx has to change labels in the same way, or its table would not find these
  // captions.
  const count = isCounted
    ? new SimpleField(`SEQ ${label.replaceAll(' ', '_')} \\* ARABIC`, number)
    : new TextRun(numberText)
  const name = label && !excludeLabel ? [new TextRun(`${label} `)] : []
  return paragraph(
    { ...sideOf(element), style: 'Caption', children: [...name, count, ...runsOf(words, {}, writing)] },
    writing,
  )
}

/** Contents and tables of figures, which a word processor renews. Their lines are there from the beginning. */
function contentsAsDocx(element: HTMLElement, writing: Writing): FileChild[] {
  const { type, levels = '3', label = '', leader, showPages } = element.dataset
  // The lines as they stand now, shown until Word renews them. Links lead to the bookmarks that
  // blockOf sets at headings, as both take their names from anchorOf. A page that is no number is
  // left out.
  const cachedEntries = Array.from(element.querySelectorAll<HTMLElement>('.doc-listing-entry'), (entry) => ({
    title: entry.querySelector('.doc-listing-text')?.textContent ?? '',
    level: Number(entry.dataset.level) || 1,
    page: Number(entry.querySelector('.doc-listing-page')?.textContent) || undefined,
    ...(type === 'table-of-contents' && entry.dataset.target && { href: anchorOf(entry.dataset.target) }),
  }))
  const title = element.querySelector('.doc-listing-title')?.textContent?.trim() ?? ''
  // The style is not one of the headings, so the title does not turn up as a line of its own
  // contents.
  const head = title ? paragraph({ style: 'TOCHeading', children: [new TextRun(title)] }, writing) : undefined
  // The contents are no paragraph and cannot begin a page. Without a title, an empty paragraph
  // takes a break that waits. Hidden page numbers are asked for as a range of levels, and 1-9
  // covers all of them.
  return [
    ...(head ? [head] : writing.isBreaking ? [paragraph({}, writing)] : []),
    new TableOfContents(title || undefined, {
      ...(type === 'table-of-contents'
        ? { headingStyleRange: `1-${levels}` }
        : { captionLabelIncludingNumbers: label.replaceAll(' ', '_') }),
      ...(showPages === 'false' && { pageNumbersEntryLevelsRange: '1-9' }),
      hyperlink: true,
      beginDirty: false,
      tabLeader: leader === 'none' ? LeaderType.NONE : LeaderType.DOT,
      cachedEntries,
    }),
  ]
}

/** A bibliography, line by line. */
function linesAsDocx(element: HTMLElement, writing: Writing): Paragraph[] {
  const title = element.querySelector('.doc-listing-title')?.textContent?.trim()
  // Written first, as it begins the page where one begins here.
  const heading = title ? [paragraph({ heading: HeadingLevel.HEADING_2, children: [new TextRun(title)] }, writing)] : []
  const leader = element.dataset.leader === 'none' ? LeaderType.NONE : LeaderType.DOT
  const lines = Array.from(element.querySelectorAll<HTMLElement>('.doc-listing-entry')).flatMap((entry) => {
    const text = entry.querySelector('.doc-listing-text')
    const page = entry.querySelector('.doc-listing-page')?.textContent?.trim()
    if (!text?.textContent?.trim()) return []
    // Kept between 1 and 6, with 1 for a missing level. Level 3 is moved in by 2 * 240 = 480
    // twips.
    const level = Math.min(6, Math.max(1, Number(entry.dataset.level) || 1))
    // Its only tab leads to the page.
    const words = document.createElement('span')
    words.innerHTML = text.innerHTML.replaceAll('\t', ' ')
    const children = runsOf(words, {}, writing)
    // The page follows a tab whose stop stands at the right edge of the text and aligns to the
    // right, so pages of one and of three digits end at the same place. Entries without a page
    // need no stop.
    return paragraph(
      {
        ...sideOf(text),
        indent: { left: (level - 1) * contentsIndent },
        spacing: { after: 60 },
        children: page ? [...children, makeDocxRun(`\t${page}`, {})] : children,
        ...(page && { tabStops: [{ type: TabStopType.RIGHT, position: twips(writing.width), leader }] }),
      },
      writing,
    )
  })
  return [...heading, ...lines]
}

const headings = [HeadingLevel.HEADING_1, HeadingLevel.HEADING_2, HeadingLevel.HEADING_3, HeadingLevel.HEADING_4]

/** Blocks side by side, or within a frame. */
function boxed(cells: HTMLElement[], writing: Writing, hasLine: boolean): FileChild[] {
  const border = hasLine ? thin : none
  const sides = {
    top: border,
    bottom: border,
    left: border,
    right: border,
    insideVertical: none,
    insideHorizontal: none,
  }
  // All boxes get an equal share: two of them in a width of 600 have 300 each.
  const width = writing.width / cells.length
  const children = cells.map((cell) => {
    // The margins at both sides take 120 twips each, together 12 points or 16 pixels, which what
    // stands inside must do without.
    const inner = blocksOf(cell, { ...within(writing), width: width - 16 })
    return new TableCell({
      margins: { top: 60, bottom: 60, left: 120, right: 120 },
      children: cellOf(inner),
    })
  })
  const size = { size: 100, type: WidthType.PERCENTAGE }
  const columnWidths = cells.map(() => twips(width))
  // The cells were written with copies, so the flags are still as the block before left them. The
  // empty paragraph takes a break that waits, and keeps this table from joining one right above.
  const before = writing.isBreaking || writing.isBelowTable ? [paragraph({}, writing)] : []
  // Set only now, because the paragraph before the table clears the flag.
  writing.isBelowTable = true
  return [...before, new Table({ width: size, columnWidths, borders: sides, rows: [new TableRow({ children })] })]
}

/**
 * The first case that fits wins, so the order counts: special blocks are told by their type before
 * the plain names. Each case either passes the flags in writing to paragraph() or sets them for
 * the block that follows.
 */
function blockOf(element: HTMLElement, writing: Writing, style: DocxStyle): FileChild[] {
  const name = element.localName
  const { type } = element.dataset
  // Notes are written apart from the text, by what readNotes returns.
  if (type === 'notes') return []
  if (name === 'hr') {
    // A second one leaves a page empty.
    const before = writing.isBreaking ? [paragraph({}, writing)] : []
    // Nothing is written for the break itself; the next paragraph carries it. With two rules in a
    // row, the empty paragraph above takes the first break and the second goes on waiting.
    writing.isBreaking = true
    return before
  }
  if (name === 'ul' || name === 'ol') return listAsDocx(element, 0, writing)
  if (element instanceof HTMLTableElement) {
    // Written before the paragraph that goes above it. That works because cells never touch these
    // flags.
    const table = tableAsDocx(element, writing)
    // Two tables without anything between them would become one.
    const before = writing.isBreaking || writing.isBelowTable ? [paragraph({}, writing)] : []
    // A table without rows writes nothing, not even the paragraph before it, so the next block
    // does not stand below a table.
    writing.isBelowTable = table !== undefined
    return table ? [...before, table] : []
  }
  // cellOf would drop such contents, so within a cell they go on to linesAsDocx if they are marked
  // as a listing. Without entries there is nothing to show until Word renews them, so these are
  // not taken either.
  if (!writing.isInCell && type?.startsWith('table-of-') && element.querySelector('.doc-listing-entry'))
    return contentsAsDocx(element, writing)
  if (element.classList.contains('doc-listing')) return linesAsDocx(element, writing)
  if (type === 'multi-column') return boxed(Array.from(element.children) as HTMLElement[], writing, false)
  if (type === 'text-box') {
    const body = element.querySelector<HTMLElement>('.aw-textbox-body') ?? element
    return boxed([body], writing, element.dataset.borderStyle !== 'none')
  }
  if (type === 'cover-page') {
    const inner = blocksOf(element, writing, style)
    // Whatever follows the cover begins a new page.
    writing.isBreaking = true
    return inner
  }
  if (name === 'pre') {
    // Each line becomes a paragraph without room after it, so the lines of code stand close
    // together.
    const lines = (element.textContent ?? '').split('\n')
    return lines.map((line) =>
      paragraph({ children: [makeDocxRun(line, { monospace: true, size: 19 })], spacing: { after: 0 } }, writing),
    )
  }
  // A quote within a quote falls through to the last line: its blocks are written with the one
  // line and indent of the outer quote.
  if (name === 'blockquote' && !writing.isQuoted) {
    writing.isQuoted = true
    const children = blocksOf(element, writing, style)
    writing.isQuoted = false
    // In a cell the blocks are given back bare, as cellOf would drop a QuoteBlock with all that is
    // in it. They still have their line at the side.
    return writing.isInCell ? children : [new QuoteBlock(children)]
  }
  // NaN for anything but a heading, which counts as false below and is not above 0 either.
  const level = Number(/^h(\d)$/.exec(name)?.[1])
  if (name === 'p' || level) {
    if (type === 'caption') return [captionOf(element, writing)]
    const runs = runsOf(element, style, writing)
    const { blockId } = element.dataset
    const children = level && blockId ? [new Bookmark({ id: anchorOf(blockId), children: runs })] : runs
    // Word gets four levels of headings, so h5 and h6 are written as the fourth.
    const heading = level ? headings[Math.min(4, level) - 1] : undefined
    // A heading is kept on the same page as the paragraph after it.
    return [paragraph({ ...shapeOf(element, writing.marginLeft), heading, children, keepNext: level > 0 }, writing)]
  }
  // Any other element is looked through: only what is inside it is written.
  return blocksOf(element, writing, style)
}

/** All blocks within an element. Words that stand there without one become a paragraph. */
function blocksOf(element: HTMLElement, writing: Writing, style: DocxStyle = {}): FileChild[] {
  // An element without blocks becomes exactly one paragraph, even if it is empty. An inline
  // element beside blocks comes back here through blockOf and gets a paragraph of its own.
  if (!Array.from(element.childNodes).some(isBlock))
    return [paragraph({ ...sideOf(element), children: runsOf(element, style, writing) }, writing)]
  return Array.from(element.children).flatMap((child) =>
    child instanceof HTMLElement ? blockOf(child, writing, style) : [],
  )
}

/** A section ends with a paragraph, which holds its paper. */
function writeSection(section: HTMLElement, writing: Writing): FileChild[] {
  const blocks = blocksOf(section, writing)
  // The flag is still set only if no paragraph followed the last table. An empty paragraph then
  // closes the section, as it does for a section that wrote nothing.
  return writing.isBelowTable || blocks.length === 0 ? [...blocks, paragraph({}, writing)] : blocks
}

/** The notes of a text as the file keeps them, apart from it, and their numbers there. */
function readNotes(body: HTMLElement) {
  const texts = Array.from(body.querySelectorAll<HTMLElement>('[data-type="footnote-content"]'))
  const numbers = { footnote: 0, endnote: 0 }
  const notes: DocxContext['notes'] = new Map()
  for (const { dataset } of texts) {
    const isEndnote = dataset.noteType === 'endnote'
    // Each kind counts by itself from 1: a footnote, an endnote and a footnote get 1, 1 and 2.
    notes.set(dataset.noteId ?? '', { isEndnote, number: (numbers[isEndnote ? 'endnote' : 'footnote'] += 1) })
  }
  // Called once for each kind after the text is written, with the context that the text was
  // written with.
  const write = (context: DocxContext, isEndnote: boolean) =>
    Object.fromEntries(
      texts.flatMap((text) => {
        const note = notes.get(text.dataset.noteId ?? '')
        if (!note || note.isEndnote !== isEndnote) return []
        const words = text.querySelector('.footnote-text') ?? text
        return [
          [
            note.number,
            {
              children: [
                new Paragraph({ ...sideOf(words), style: 'FootnoteText', children: runsOf(words, {}, context) }),
              ],
            },
          ],
        ]
      }),
    )
  return { notes, write }
}

/**
 * Sizes are in half points, so 40 is a heading of 20 points, and spacing is in twips.
 */
const heading = (size: number) => ({
  run: { size, bold: true, color: '121A2B', font: usualFont },
  paragraph: { spacing: { before: 240, after: 100 } },
})

type Written = DocumentSnapshot & { pictures: Map<string, FilePicture>; comments?: TextComment[] }

/** The document as a file of a word processor. */
export async function writeDocx({ title, language, html, settings, pictures, comments = [] }: Written): Promise<Blob> {
  // The parsed text is never laid out on a screen, so widths can come only from attributes and
  // styles, not from measuring.
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  // The numbers of the notes have to be known before the text is written, as its runs are made
  // with them.
  const { notes, write } = readNotes(body)
  const said = placeComments(body, comments)
  // Only sections directly in the body that have no type count as parts with paper of their own.
  // Without any, the whole body is one.
  const found = Array.from(body.querySelectorAll<HTMLElement>(':scope > section:not([data-type])'))
  const numberings: Writing['numberings'] = new Map()
  const common = {
    pictures,
    notes,
    numberings,
    lists: { count: 0 },
    isBreaking: false,
    isBelowTable: false,
    isQuoted: false,
    isInCell: false,
  }
  // All sections share this one object, so numberings and counts of lists run on from one to the
  // next.
  const writing: Writing = { ...common, width: textWidth(settings), marginLeft: settings.marginLeft }
  const sections = (found.length > 0 ? found : [body]).map((section, index) => {
    const own = settingsOfSection(settings, readSectionSettings(section))
    Object.assign(writing, { width: textWidth(own), marginLeft: own.marginLeft })
    // The paper is always asked for upright, since the library swaps the sides itself for
    // landscape. Turning it here too would turn it back. Paper of 8.5 by 11 inches gives 12240 and
    // 15840.
    const [width, height] = paperOf({ ...own, orientation: 'portrait' }).map((side) => Math.round(side * inch))
    const margin = (length: number) => Math.round(length * inch)
    const border = own.pageBorderStyle !== 'none' && {
      style: BorderStyle.SINGLE,
      size: Math.round(own.pageBorderWidth * 6),
      color: normalizeDocxColor(own.pageBorderColor) ?? '000000',
      space: 24,
    }
    const { headers, footers } = buildHeadersFooters(own, { title, language }, twips(writing.width))
    // The first section has no type, later ones begin a new page. Where no start is given, or it
    // is 0, page numbers go on from the section before.
    return {
      headers,
      footers,
      children: writeSection(section, writing),
      properties: {
        type: index > 0 ? SectionType.NEXT_PAGE : undefined,
        titlePage: own.differentFirstPage,
        column: own.columns > 1 ? { count: own.columns, space: 720 } : undefined,
        page: {
          size: {
            width,
            height,
            orientation: own.orientation === 'landscape' ? ('landscape' as const) : ('portrait' as const),
          },
          margin: {
            top: margin(own.marginTop),
            bottom: margin(own.marginBottom),
            left: margin(own.marginLeft),
            right: margin(own.marginRight),
          },
          pageNumbers: { start: Number(section.dataset.pageNumberStart) || undefined },
          ...(border && {
            borders: {
              pageBorderTop: border,
              pageBorderRight: border,
              pageBorderBottom: border,
              pageBorderLeft: border,
            },
          }),
        },
      },
    }
  })
  const pageColor = normalizeDocxColor(settings.pageColor)
  // Whoever gets the file may write another language, and would see each word underlined. A few words don't tell their own.
  const value = spellingOf(body.textContent.length > 200 ? languageWritten(body.textContent) : language)
  // Word keeps a language each for Latin, East Asian and right-to-left script; setting all three
  // gives the whole text the same one.
  const spelling = { value, eastAsia: value, bidirectional: value }
  // Has to come after the sections: writing them is what fills numberings, and lists would
  // otherwise refer to definitions that the file does not have.
  const document = new Document({
    title,
    sections,
    numbering: { config: [...numberings.values()] },
    footnotes: write(writing, false),
    endnotes: write(writing, true),
    ...(said.length > 0 && { comments: { children: said } }),
    evenAndOddHeaderAndFooters: settings.differentOddEven,
    ...(pageColor && pageColor !== 'FFFFFF' && { background: { color: pageColor } }),
    styles: {
      default: {
        // Unless it is said that lines grow, some programs cut off the pictures in them.
        document: {
          run: { font: usualFont, size: 22, language: spelling },
          paragraph: { spacing: { after: 160, line: 295, lineRule: LineRuleType.AUTO } },
        },
        heading1: heading(40),
        heading2: heading(30),
        heading3: heading(25),
        heading4: heading(22),
      },
      paragraphStyles: [
        { id: 'Quote', name: 'Quote', basedOn: 'Normal', quickFormat: true, run: { color: '535A6A' } },
        { id: 'Caption', name: 'caption', basedOn: 'Normal', quickFormat: true, run: { color: '535A6A', size: 19 } },
        { id: 'TOCHeading', name: 'TOC Heading', basedOn: 'Normal', next: 'Normal', ...heading(30) },
      ],
    },
  })
  // Nothing in this function catches errors, so whoever calls it gets a rejected promise if
  // writing or packing fails.
  return Packer.toBlob(document)
}
