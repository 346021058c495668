/*
 * Turns a range of cells into an HTML table, and the first table found in HTML back into rows of
 * pasted cells. On the way out, a cell's format becomes inline CSS; on the way in, the browser
 * parses the markup and inline styles are read back into a format. Both ways share the data-number
 * and data-string attributes, which carry the exact value past the text that is shown. Nothing is
 * written to the sheet here; that is left to the caller.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import {
  toPortableCellStyle,
  fromPortableCellStyle,
  type PortableCellStyle,
} from '~/modules/sheets/formats/portableCellStyle'
import { alignOf, linkOf, shownText } from '~/modules/sheets/grid/cellLook'
import { isWithin, type RangeBounds } from '~/modules/sheets/model/address'
import { cellAt, mergesOf } from '~/modules/sheets/model/openSheet'
import type { CellFormat, TextStyle } from '~/modules/sheets/model/sheet'
import { contrastTextColor } from '~/modules/sheets/formats/contrastTextColor'
import { escapeMarkup } from '~/packages/core/escapeMarkup'

const borders = { thin: '1px solid', thick: '2px solid', dashed: '1px dashed', double: '3px double' }

/** The look of a cell as mails and documents take it. */
function styleText(style: PortableCellStyle, align: string): string {
  const {
    fontFamily,
    fontSize,
    bold,
    italic,
    underline,
    strikethrough,
    textColor,
    background,
    borderStyle,
    borderColor,
  } = style
  const line = `${borders[borderStyle ?? 'thin']} ${borderColor ?? '#000000'}`
  // A coloured cell without a text colour of its own gets a contrasting one written out, since the
  // receiving program would otherwise use its own default.
  const color = textColor ?? (background && contrastTextColor(background))
  // A font name keeps only letters, digits, spaces, underscores and hyphens, so it cannot close
  // its quotes and add further rules: Arial'; color: red ends as the one name 'Arial color red'.
  const rules: { [name: string]: string | number | undefined | false } = {
    'font-family': fontFamily && `'${fontFamily.replaceAll(/[^\p{L}\p{N} _-]/gu, '')}'`,
    'font-size': fontSize && `${fontSize}px`,
    'font-weight': bold && '700',
    'font-style': italic && 'italic',
    'text-decoration': [underline && 'underline', strikethrough && 'line-through'].filter(Boolean).join(' '),
    color,
    'background-color': background,
    'text-align': align === 'left' ? undefined : align,
    'white-space': style.wrap ? 'pre-wrap' : undefined,
    'border-top': style.borderTop && line,
    'border-bottom': style.borderBottom && line,
    'border-left': style.borderLeft && line,
    'border-right': style.borderRight && line,
  }
  // Undefined, false, zero and empty text drop out here, so a plain cell gives an empty string,
  // for which the callers leave out the style attribute or the span.
  const written = Object.entries(rules).flatMap(([name, value]) => (value ? [`${name}: ${value}`] : []))
  return written.join('; ')
}

const runMarkup = (runs: (TextStyle & { text: string })[]) =>
  runs
    .map(({ text, ...style }) => {
      // Alignment belongs to the whole cell, and 'left' makes styleText write none for a run.
      const written = styleText(toPortableCellStyle(style), 'left')
      return written ? `<span style="${escapeMarkup(written)}">${escapeMarkup(text)}</span>` : escapeMarkup(text)
    })
    .join('')

/** The cells as a table with their looks, for whatever program they are put into. */
export function writeMarkup(book: Book, area: RangeBounds): string {
  const sheet = book.sheet()
  const merges = mergesOf(sheet)
  let rows = ''
  for (let row = area.startRow; row <= area.endRow; row++) {
    if (sheet.rows.hidden.has(sheet.rows.idAt(row))) continue
    rows += '<tr>'
    for (let col = area.startCol; col <= area.endCol; col++) {
      if (sheet.cols.hidden.has(sheet.cols.idAt(col))) continue
      const merge = merges.find((one) => isWithin(row, col, one))
      // The first cell of a merge answers for all of it. The others lie under its colspan and
      // rowspan, and would push the rest of the row aside if they were written too.
      if (merge && (merge.startRow !== row || merge.startCol !== col)) continue
      const [format = {}, cell] = [book.calculation.formatAt(sheet, row, col), cellAt(sheet, row, col)]
      const value = book.calculation.valueAt(sheet, row, col)
      const style = styleText(toPortableCellStyle(format), alignOf(value, format))
      const span = merge ? ` colspan="${merge.endCol - col + 1}" rowspan="${merge.endRow - row + 1}"` : ''
      const text = cell?.richText ? runMarkup(cell.richText) : escapeMarkup(shownText(book, sheet, row, col))
      const link = linkOf(book, sheet, row, col)
      // A link that starts with # points within its own page and would lead nowhere from another
      // document, so just the text is written.
      const words = link && !link.startsWith('#') ? `<a href="${escapeMarkup(link)}">${text}</a>` : text
      // As shown it may have fewer digits, and a text may read like a number or a formula.
      const isHeld = typeof value === 'number' || (typeof value === 'string' && value !== '')
      const exact = isHeld ? ` data-${typeof value}="${escapeMarkup(String(value))}"` : ''
      // Line breaks become tags after the escaping; the other way round the tags would be escaped
      // themselves and show up as text.
      rows += `<td${span}${exact}${style ? ` style="${escapeMarkup(style)}"` : ''}>${words.replaceAll('\n', '<br>')}</td>`
    }
    rows += '</tr>'
  }
  return `<table style="border-collapse: collapse">${rows}</table>`
}

export type PastedCell = {
  text: string
  /** What a cell of ours held. */
  value?: string | number
  format?: CellFormat
  link?: string
  /**
   * How many rows and columns the cell spans, at least one of each.
   */
  rows: number
  cols: number
}

function heldValue({ dataset: { number, string } }: HTMLElement): string | number | undefined {
  // The attribute is text, so "0" counts as given and yields the number 0. A data-number that is
  // empty or not finite falls back to data-string, which is undefined where the table has no such
  // attribute.
  return number && Number.isFinite(Number(number)) ? Number(number) : string
}

/**
 * As an example, rgb(255, 0, 128) becomes #FF0080, each part padded to two digits. A six-digit hex
 * colour comes back in capitals; a fully transparent colour, a colour name or a short form such as
 * #abc gives undefined.
 */
const hexOf = (color: string): string | undefined => {
  const [r, g, b, a = '1'] = color.match(/[\d.]+/g) ?? []
  if (/^#[\da-f]{6}$/i.test(color)) return color.toUpperCase()
  if (!color.startsWith('rgb') || Number(a) === 0) return undefined
  return `#${[r, g, b].map((part) => Number(part).toString(16).padStart(2, '0')).join('')}`.toUpperCase()
}

const sizeOf = (size: string) => {
  const number = Number.parseFloat(size)
  // A point is 4/3 of a pixel, so 12pt gives 16. Empty text or a word such as large is no number
  // and gives undefined.
  return Number.isNaN(number) ? undefined : Math.round(size.endsWith('pt') ? (number * 4) / 3 : number)
}

/**
 * Font, size, weight and text colour come from the inner element first and from the cell second,
 * while background, borders and alignment are read from the cell alone.
 */
function readStyle(element: HTMLElement, inner: HTMLElement): CellFormat | undefined {
  const [own, text] = [element.style, inner.style]
  const decoration = `${own.textDecoration} ${text.textDecoration}`
  const weight = text.fontWeight || own.fontWeight
  const align = own.textAlign || element.getAttribute('align') || ''
  // Browsers leave properties they do not know out of element.style, so this one is taken from the
  // raw attribute. A format written as "0\.00" is matched as 0\.00 and loses its backslash below,
  // which leaves 0.00.
  const code = /mso-number-format:\s*"?([^;"]+)/.exec(element.getAttribute('style') ?? '')?.[1]
  const format = fromPortableCellStyle({
    fontFamily: (text.fontFamily || own.fontFamily).split(',')[0]?.replaceAll(/['"]/g, '') || undefined,
    fontSize: sizeOf(text.fontSize || own.fontSize),
    bold: weight === 'bold' || element.querySelector('b, strong') !== null,
    fontWeight: Number(weight) || undefined,
    italic: [own.fontStyle, text.fontStyle].includes('italic'),
    underline: decoration.includes('underline'),
    strikethrough: decoration.includes('line-through'),
    align: align === 'center' || align === 'right' ? align : undefined,
    textColor: hexOf(text.color || own.color),
    background: hexOf(own.backgroundColor || element.getAttribute('bgcolor') || ''),
    numberFormat: code?.replaceAll('\\', ''),
    borderBottom: /solid|dashed|double/.test(own.borderBottomStyle),
    borderTop: /solid|dashed|double/.test(own.borderTopStyle),
    borderLeft: /solid|dashed|double/.test(own.borderLeftStyle),
    borderRight: /solid|dashed|double/.test(own.borderRightStyle),
  })
  return Object.keys(format).length > 0 ? format : undefined
}

/** The first table in what was copied elsewhere; nothing where there is none. Its markup is only read, never shown. */
export function readMarkup(html: string): PastedCell[][] | undefined {
  const table = new DOMParser().parseFromString(html, 'text/html').querySelector('table')
  if (!table) return undefined
  return [...table.rows].map((row) =>
    [...row.cells].map((cell) => {
      // A br adds nothing to textContent, so lines would run together without this. It also has to
      // come before inner is chosen, or a leading br would be taken for the element that holds the
      // styles.
      cell.querySelectorAll('br').forEach((line) => line.replaceWith('\n'))
      const inner = cell.firstElementChild instanceof HTMLElement ? cell.firstElementChild : cell
      const text = (cell.textContent ?? '').replaceAll('\u00a0', ' ').trim()
      // The attribute gives the link as it was written; the href property would resolve a relative
      // one against a base address.
      const link = cell.querySelector('a[href]')?.getAttribute('href') ?? undefined
      return {
        text,
        value: heldValue(cell),
        format: readStyle(cell, inner),
        link,
        rows: Math.max(1, cell.rowSpan),
        cols: Math.max(1, cell.colSpan),
      }
    }),
  )
}
