/*
 * Turns the nodes of an HTML text into the runs of a Word file, using the docx library. The walk
 * goes down recursively and hands each element's look on to what is within it; text at the bottom
 * is cut by reading direction and becomes runs with that look. Pictures, equations, notes and form
 * fields are caught on the way, before the general case. Comment ranges are read from data
 * attributes, so these must be on the elements before the walk begins. Revision numbers come from
 * a counter shared by the whole module.
 */
import {
  CheckBox,
  CommentRangeEnd,
  CommentRangeStart,
  CommentReference,
  DeletedTextRun,
  EndnoteReferenceRun,
  ExternalHyperlink,
  FootnoteReferenceRun,
  ImageRun,
  InsertedTextRun,
  type IRunOptions,
  Math as MathBlock,
  type ParagraphChild,
  Tab,
  TextRun,
  TextWrappingSide,
  TextWrappingType,
} from 'docx'
import { latexToMath } from 'docx/math'
import { beginsRight } from '~/packages/core/languages/beginsRight'
import type { FilePicture } from './snapshot'

/** Pixels to units of the file: 20 a point. */
export const twips = (pixels: number): number => Math.round(pixels * 15)

type Origin = { id: string; author: string; date: string }
/**
 * Already in the units of the file: size in half points, colours as six digits without the number
 * sign.
 */
export type DocxStyle = {
  bold?: boolean
  italic?: boolean
  underline?: boolean
  strike?: boolean
  monospace?: boolean
  href?: string
  color?: string
  size?: number
  font?: string
  ground?: string
  place?: 'super' | 'sub'
  suggestionInsert?: Origin
  suggestionDelete?: Origin
  /** Read from the right: the paragraph around it, and these words. */
  isMirrored?: boolean
  isFromRight?: boolean
}

export type DocxContext = {
  /**
   * By the src of the image exactly as its attribute has it; an image without an entry here is
   * left out.
   */
  pictures: Map<string, FilePicture>
  /** How wide the text is, in pixels: no picture is wider. */
  width: number
  /** The numbers of notes by their ids. */
  notes: Map<string, { number: number; isEndnote: boolean }>
}

const colorNames: Record<string, string> = {
  black: '000000',
  white: 'FFFFFF',
  red: 'FF0000',
  green: '008000',
  blue: '0000FF',
  yellow: 'FFFF00',
  orange: 'FFA500',
  purple: '800080',
  gray: '808080',
  grey: '808080',
  silver: 'C0C0C0',
  maroon: '800000',
  navy: '000080',
  teal: '008080',
  olive: '808000',
  lime: '00FF00',
  aqua: '00FFFF',
  cyan: '00FFFF',
  fuchsia: 'FF00FF',
  magenta: 'FF00FF',
  pink: 'FFC0CB',
  brown: 'A52A2A',
}

/** A colour as the file writes it, six digits; undefined for what is none. */
export function normalizeDocxColor(text: string | null | undefined): string | undefined {
  const color = (text ?? '').trim().toLowerCase()
  // Three digits are doubled, so #abc gives AABBCC. Eight lose their last two, the opacity. Any
  // other length but six gives undefined.
  const digits = /^#([\da-f]+)$/.exec(color)?.[1]
  if (digits) {
    if (digits.length === 3) return digits.replace(/./g, '$&$&').toUpperCase()
    return digits.length === 6 || digits.length === 8 ? digits.slice(0, 6).toUpperCase() : undefined
  }
  const inside = /^rgba?\((.*)\)$/.exec(color)?.[1]
  if (inside === undefined) return colorNames[color]
  // Takes commas, spaces and the slash before an opacity alike, and keeps the first three parts:
  // rgba(255, 0, 0, 0.5) gives FF0000.
  const parts = inside
    .trim()
    .split(/[\s,/]+/)
    .slice(0, 3)
  // Percentages are of 255: 50% is 127.5, rounded to 128, which is 80 in the file.
  const values = parts.map((part) =>
    Math.round(part.endsWith('%') ? (Number(part.slice(0, -1)) / 100) * 255 : Number(part)),
  )
  if (values.length < 3 || values.some((value) => Number.isNaN(value))) return undefined
  // Values out of range are brought to the nearest end, and small ones get a leading zero: 300
  // becomes FF, 8 becomes 08.
  return values
    .map((value) => Math.min(255, Math.max(0, value)).toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase()
}

const looks: Record<string, DocxStyle> = {
  b: { bold: true },
  strong: { bold: true },
  i: { italic: true },
  em: { italic: true },
  u: { underline: true },
  s: { strike: true },
  strike: { strike: true },
  del: { strike: true },
  code: { monospace: true },
  kbd: { monospace: true },
  tt: { monospace: true },
  sup: { place: 'super' },
  sub: { place: 'sub' },
}

const originOf = (element: HTMLElement, sign: string): Origin => ({
  id: element.dataset.suggestionId || `${sign}-${Date.now()}`,
  author: element.dataset.author || 'You',
  date: element.dataset.createdAt || new Date().toISOString(),
})

/** Half points, from "14pt" or "18px". */
function sizeOf(text: string): number | undefined {
  const size = Number.parseFloat(text)
  // Written this way round to catch NaN as well, which parseFloat gives for an empty text.
  // Otherwise 14pt gives 28 and 18px gives 27.
  if (!(size > 0)) return undefined
  return Math.round(size * (text.endsWith('px') ? 1.5 : 2))
}

/** How text within an element looks, which is within others. */
export function applyElementStyle(parent: DocxStyle, element: HTMLElement): DocxStyle {
  // A copy, so that the siblings of this element still start from the parent's look. The tag's own
  // look goes over the inherited one.
  const style: DocxStyle = { ...parent, ...looks[element.localName] }
  const href = element.localName === 'a' && element.getAttribute('href')
  if (href) style.href = href
  if (element.hasAttribute('data-suggestion-insert')) style.suggestionInsert = originOf(element, 'ins')
  if (element.hasAttribute('data-suggestion-delete')) style.suggestionDelete = originOf(element, 'del')
  const { color, fontSize, fontFamily, backgroundColor } = element.style
  // Only the first family of the list is kept, without its quotes.
  const family = fontFamily.split(',')[0]?.replace(/["']/g, '').trim()
  return {
    ...style,
    color: normalizeDocxColor(color) ?? style.color,
    size: sizeOf(fontSize) ?? style.size,
    font: family || style.font,
    ground: normalizeDocxColor(backgroundColor) ?? (element.localName === 'mark' ? 'FFF3A3' : style.ground),
  }
}

/**
 * Never set back, so numbers go on rising from one document to the next and no two changes share
 * one while the module stays loaded.
 */
let lastRevision = 0

/** A piece of text with one look. Suggested ones become changes that somebody accepts or rejects there. */
export function makeDocxRun(text: string, style: DocxStyle): ParagraphChild {
  // A tab has to be an element of its own in the run: a text of a, tab, b becomes three children.
  // Empty pieces are dropped.
  const parts = text.split('\t').flatMap((part, at) => [...(at > 0 ? [new Tab()] : []), ...(part ? [part] : [])])
  const options: IRunOptions = {
    children: parts,
    bold: style.bold,
    italics: style.italic,
    underline: style.underline ? {} : undefined,
    strike: style.strike,
    font: style.monospace ? 'Consolas' : style.font,
    color: style.color,
    size: style.size,
    superScript: style.place === 'super',
    subScript: style.place === 'sub',
    shading: style.ground ? { type: 'clear', fill: style.ground } : undefined,
    style: style.href ? 'Hyperlink' : undefined,
    ...(style.isFromRight && { rightToLeft: true }),
  }
  // Text that is both suggested and to be deleted is written as a deletion.
  const origin = style.suggestionDelete ?? style.suggestionInsert
  if (!origin) return new TextRun(options)
  lastRevision += 1
  const change = { ...options, id: lastRevision, author: origin.author, date: origin.date }
  return style.suggestionDelete ? new DeletedTextRun(change) : new InsertedTextRun(change)
}

function pictureRun(image: HTMLElement, { pictures, width: widest }: DocxContext): ParagraphChild[] {
  const picture = pictures.get(image.getAttribute('src') ?? '')
  if (!picture) return []
  // A missing or zero width falls back to the picture's own. A picture of 1200 by 800 without
  // attributes, in a text 600 wide, keeps its proportions: width 600, height 800 * 600 / 1200 =
  // 400.
  const wanted = Number(image.getAttribute('width')) || picture.width
  const width = Math.min(wanted, widest)
  const given = Number(image.getAttribute('height')) || (wanted * picture.height) / picture.width
  const holder = image.closest<HTMLElement>('[data-image-wrapper]')
  const { wrap = 'inline', position, offsetX, offsetY } = holder?.dataset ?? {}
  // Pictures before or behind the text stand at their own offsets. Other floating ones go to the
  // left or right with text around them, and their offsets are ignored.
  const isFree = wrap === 'infront' || wrap === 'behind'
  // The file measures here in units of 9525 to a pixel, so the side margins of 114300 below are 12
  // pixels.
  const units = (pixels: string | undefined) => Math.round((Number(pixels) || 0) * 9525)
  const alt = image.getAttribute('alt') ?? ''
  return [
    new ImageRun({
      type: picture.type,
      data: picture.data,
      transformation: { width: Math.round(width), height: Math.round((given * width) / wanted) },
      altText: { name: alt || 'Picture', description: alt, title: alt },
      ...(wrap !== 'inline' && {
        floating: {
          horizontalPosition: isFree
            ? { relative: 'column', offset: units(offsetX) }
            : { relative: 'column', align: position === 'right' ? 'right' : 'left' },
          verticalPosition: { relative: 'paragraph', offset: units(isFree ? offsetY : '0') },
          behindDocument: wrap === 'behind',
          ...(!isFree && {
            wrap: { type: TextWrappingType.SQUARE, side: TextWrappingSide.BOTH_SIDES },
            margins: { left: 114_300, right: 114_300 },
          }),
        },
      }),
    }),
  ]
}

/**
 * Empty pieces are filtered out before the conversion: the text "0" passes, while the number 0
 * would be dropped, and with it the first comment.
 */
const idsIn = (text = '') => text.split(' ').filter(Boolean).map(Number)

/** Words with the comments that begin and end with them. */
function withComments({ dataset }: HTMLElement, runs: ParagraphChild[]): ParagraphChild[] {
  // Starts come before the words and ends after them. Each end is followed by a run with the
  // reference to the same comment.
  return [
    ...idsIn(dataset.commentsFrom).map((id) => new CommentRangeStart(id)),
    ...runs,
    ...idsIn(dataset.commentsTo).flatMap((id) => [
      new CommentRangeEnd(id),
      new TextRun({ children: [new CommentReference(id)] }),
    ]),
  ]
}

export const isFromRight = ({ textContent }: Node): boolean => beginsRight(textContent ?? '')

const right = String.raw`\p{Script=Hebrew}\p{Script=Arabic}\u0640`
/** Words of the other direction with the signs between them. All else goes with its paragraph. */
const otherWords = {
  left: new RegExp(`([${right}](?:(?:[${right}]|\\P{L})*[${right}])?)`, 'u'),
  right: new RegExp(`((?![${right}])\\p{L}(?:[^${right}]*(?![${right}])[\\p{L}\\p{N}])?)`, 'u'),
}

/** A word processor wants to know of each piece of a text from which side it is read. */
const directedRuns = (text: string, style: DocxStyle): ParagraphChild[] =>
  text.split(otherWords[style.isMirrored ? 'right' : 'left']).flatMap((part, index) => {
    // Splitting by an expression with one group puts what it matched at the odd places. In a
    // paragraph read from the left those are the pieces from the right; in a mirrored one it is
    // the even pieces.
    const isOther = index % 2 === 1
    return part ? [makeDocxRun(part, { ...style, isFromRight: isOther !== Boolean(style.isMirrored) })] : []
  })

/** The text within a node, in pieces of one look each. */
export function runsOf(node: Node, look: DocxStyle, context: DocxContext): ParagraphChild[] {
  // Settled once by the outermost node and then handed down, false included. Otherwise a Hebrew
  // word in bold within an English paragraph would count as a paragraph from the right.
  const style = { ...look, isMirrored: look.isMirrored ?? isFromRight(node) }
  return Array.from(node.childNodes).flatMap((child): ParagraphChild[] => {
    if (child.nodeType === 3) return directedRuns(child.textContent ?? '', style)
    if (!(child instanceof HTMLElement)) return []
    if (child.localName === 'br') return [new TextRun({ break: 1 })]
    if (child.localName === 'img') return pictureRun(child, context)
    const { latex, type, formField, noteId = '' } = child.dataset
    if (latex !== undefined) {
      // A formula that cannot be converted throws; its source is then written as plain text, so
      // the rest of the document still comes out.
      try {
        return [new MathBlock({ children: latexToMath(latex) })]
      } catch {
        return [makeDocxRun(latex, style)]
      }
    }
    if (type === 'footnote-ref') {
      const note = context.notes.get(noteId)
      // A reference to a note that the context does not know leaves nothing behind.
      if (!note) return []
      return [note.isEndnote ? new EndnoteReferenceRun(note.number) : new FootnoteReferenceRun(note.number)]
    }
    if (formField === 'checkbox') {
      // The box is drawn by the file itself, so a sign at the start of the label is removed, or
      // there would be two.
      const label = child.textContent?.replace(/^[☐☑]\s*/, '')
      const box = new CheckBox({ checked: child.dataset.checked === 'true' })
      return label ? [box, makeDocxRun(` ${label}`, style)] : [box]
    }
    // An empty field becomes an underlined blank of 24 no-break spaces, a line to write on. One
    // with text goes on as ordinary words.
    if (formField && !child.textContent) return [makeDocxRun('\u00a0'.repeat(24), { ...style, underline: true })]
    const own = applyElementStyle(style, child)
    const runs = withComments(child, runsOf(child, own, context))
    // Elements inside a link inherit its href, so the link is made only where the href changes;
    // otherwise bold words in a link would get a second link inside the first. Addresses of other
    // kinds, such as relative ones, give their runs without a link.
    return own.href && own.href !== style.href && /^(https?:|mailto:|tel:)/i.test(own.href)
      ? [new ExternalHyperlink({ link: own.href, children: runs })]
      : runs
  })
}
