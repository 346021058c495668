import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** How a piece of text looks, as documents store it. */
export type TextMark = { type: string; href?: string; color?: string; fontSize?: number | string; fontFamily?: string }

export type Run = {
  type?: string
  text?: string
  marks?: { type: string; attrs?: Omit<TextMark, 'type'> }[]
  content?: Run[]
}

type Inline = { text?: string; marks?: TextMark[]; content?: Run[] }
export type ListItem = Inline & {
  id?: string
  children?: ListItem[]
  /** The list below this item, where it is not bulleted. */
  childrenType?: string
  /** How deep it stands in a list that has all of its items side by side. */
  level?: number
  /** Of a task. */
  checked?: boolean
  textAlign?: string
  /** In inches, as word processors have it. */
  indentation?: { left?: number; firstLine?: number; right?: number }
}
type Cell = Omit<Inline, 'content'> & {
  content?: DocumentBlock[]
  header?: boolean
  colspan?: number
  rowspan?: number
}

/** One paragraph, list or table of a document. */
export type DocumentBlock = Inline & {
  id?: string
  type: string
  level?: number
  indent?: number
  listStyleType?: string
  listScheme?: string
  width?: number | string
  textAlign?: string
  items?: ListItem[]
  rows?: { cells: Cell[] }[]
  src?: string
  alt?: string
  label?: string
}

type Rendered = { html: string; text: string }

/** Addresses that a link may have: those that open something, and none that run. */
const safeAddress = /^(https?:|mailto:|tel:|#)/i

const elements: Record<string, string | undefined> = {
  bold: 'strong',
  italic: 'em',
  underline: 'u',
  strike: 's',
  code: 'code',
  superscript: 'sup',
  subscript: 'sub',
}

function wrap(html: string, { type, href, color, fontSize, fontFamily }: TextMark): string {
  const element = elements[type]
  if (element) return `<${element}>${html}</${element}>`
  if (type === 'link' && href && safeAddress.test(href)) return `<a href="${escapeMarkup(href)}">${html}</a>`
  if (type === 'highlight') {
    return color ? `<mark style="background:${escapeMarkup(color)}">${html}</mark>` : `<mark>${html}</mark>`
  }
  if (type !== 'textStyle') return html
  const style = [
    fontSize && `font-size:${escapeMarkup(String(fontSize).replace(/([\d.])$/, '$1pt'))}`,
    fontFamily && `font-family:${escapeMarkup(fontFamily)}`,
    color && `color:${escapeMarkup(color)}`,
  ].filter(Boolean)
  return style.length > 0 ? `<span style="${style.join(';')}">${html}</span>` : html
}

/** A text with its marks, the first one innermost. */
export const renderMarkedText = (text: string, marks: TextMark[] = []): string => marks.reduce(wrap, escapeMarkup(text))

const joined = (parts: Rendered[]): Rendered => ({
  html: parts.map(({ html }) => html).join(''),
  text: parts.map(({ text }) => text).join(''),
})

function renderRun({ type, text, marks = [], content = [] }: Run): Rendered {
  if (type === 'hardBreak') return { html: '<br>', text: '\n' }
  if (text === undefined) return joined(content.map(renderRun))
  const flat = marks.map((mark) => ({ ...mark.attrs, type: mark.type }))
  return { html: renderMarkedText(text, flat), text }
}

const renderInline = ({ text = '', marks, content = [] }: Inline): Rendered =>
  content.length > 0 ? joined(content.map(renderRun)) : { html: renderMarkedText(text, marks), text }

/** Attributes with the values that are there. */
const attributes = (values: Record<string, string | number | undefined>) =>
  Object.entries(values)
    .map(([name, value]) => (value === undefined || value === '' ? '' : ` ${name}="${escapeMarkup(String(value))}"`))
    .join('')

const pixels = (inches: number) => Math.round(inches * 96)

function itemAttributes({ id, level, indentation, checked }: ListItem, isTask: boolean): string {
  const { left = 0, firstLine, right } = indentation ?? {}
  const isOwn = firstLine !== undefined
  return attributes({
    'data-type': isTask ? 'taskItem' : undefined,
    'data-checked': isTask ? String(checked === true) : undefined,
    'data-block-id': id,
    'data-list-level': level || undefined,
    'data-list-indent': isOwn ? pixels(left + firstLine) : undefined,
    'data-list-gap': isOwn ? pixels(-firstLine) : undefined,
    'data-margin-right': right && pixels(right),
  })
}

type ListLook = Pick<DocumentBlock, 'id' | 'listStyleType' | 'listScheme'>

function renderList(type: string, items: ListItem[], indent = '', look: ListLook = {}): Rendered {
  const isTask = type === 'taskList'
  const rendered = items.map((item): Rendered => {
    const { children = [], childrenType = 'bulletList', level = 0, checked, textAlign } = item
    const own = renderInline(item)
    const words = textAlign ? `<p style="text-align:${escapeMarkup(textAlign)}">${own.html}</p>` : own.html
    const inner = children.length ? renderList(childrenType, children, `${indent}  `) : { html: '', text: '' }
    const mark = isTask ? `- [${checked ? 'x' : ' '}]` : '-'
    return {
      html: `<li${itemAttributes(item, isTask)}>${words}${inner.html}</li>`,
      text: `${indent}${'  '.repeat(level)}${mark} ${own.text}\n${inner.text}`,
    }
  })
  const { html, text } = joined(rendered)
  const element = type === 'orderedList' ? 'ol' : 'ul'
  const { listStyleType, listScheme } = look
  const own = { 'data-list-style': listStyleType, 'data-list-scheme': listScheme }
  return { html: `<${element}${isTask ? ' data-type="taskList"' : ''}${attributes(own)}>${html}</${element}>`, text }
}

function renderCell({ header, colspan, rowspan, content, ...inline }: Cell): Rendered {
  const { html, text } = content?.length ? joined(content.map(renderDocumentBlock)) : renderInline(inline)
  const element = header ? 'th' : 'td'
  const span = `${colspan ? ` colspan="${Number(colspan)}"` : ''}${rowspan ? ` rowspan="${Number(rowspan)}"` : ''}`
  return { html: `<${element}${span}>${html}</${element}>`, text: text.trim() }
}

function renderTable(rows: { cells: Cell[] }[]): Rendered {
  const rendered = rows.map(({ cells }): Rendered => {
    const row = cells.map(renderCell)
    return { html: `<tr>${joined(row).html}</tr>`, text: `${row.map(({ text }) => text).join('\t')}\n` }
  })
  const { html, text } = joined(rendered)
  return { html: `<table>${html}</table>`, text }
}

const isSafePicture = (address: string) => /^(https?:|data:image\/|\/)/i.test(address)

/** One block of a document as markup, and as plain lines. */
export function renderDocumentBlock(block: DocumentBlock): Rendered {
  const { type, level = 1, textAlign, items = [], rows = [], src = '', alt = '', label } = block
  if (type === 'bulletList' || type === 'taskList' || type === 'orderedList') return renderList(type, items, '', block)
  if (type === 'table') return renderTable(rows)
  if (type === 'image') {
    const picture = isSafePicture(src)
      ? `<p><img src="${escapeMarkup(src)}" alt="${escapeMarkup(alt)}"${attributes({ width: block.width })}></p>`
      : ''
    return { html: picture, text: alt && `${alt}\n` }
  }
  if (type === 'pageBreak' || type === 'sectionBreak') return { html: '<hr>', text: '\n' }
  const { html, text } = renderInline(block)
  if (type === 'codeBlock') return { html: `<pre>${html}</pre>`, text: `${text}\n` }
  if (type === 'footnoteContent') {
    return { html: `<p><sup>${escapeMarkup(label ?? '')}</sup> ${html}</p>`, text: `${label ?? ''} ${text}\n` }
  }
  const element =
    type === 'heading' ? `h${Math.min(6, Math.max(1, level))}` : type === 'blockquote' ? 'blockquote' : 'p'
  const own = attributes({
    'data-block-id': block.id,
    'data-indent': block.indent,
    style: textAlign && `text-align:${textAlign}`,
  })
  return { html: `<${element}${own}>${html}</${element}>`, text: `${text}\n` }
}

const entities: [string, string][] = [
  ['&amp;', '&'],
  ['&lt;', '<'],
  ['&gt;', '>'],
  ['&quot;', '"'],
  ['&nbsp;', ' '],
]

function plainTextOf(html: string): string {
  // The entries of a list would run into each other.
  const lines = html.replaceAll(/(<\/(?:p|h\d|li|tr|div|pre|blockquote)>|<br\s*\/?>)(?=<)/gi, '$1\n')
  const text = lines.replaceAll(/<[^>]*>/g, '').trim()
  return entities.reduce((written, [entity, sign]) => written.replaceAll(entity, sign), text)
}

type DocumentText = { html: string; plainText: string }

const paragraph = (text: string): DocumentText => ({ html: `<p>${escapeMarkup(text)}</p>`, plainText: text })

/** The body of a document, which is stored as markup, as a list of blocks, or as plain text. */
export function documentContentToHtml(content: string | null | undefined): DocumentText {
  if (!content) return { html: '', plainText: '' }
  const markup = content.trim()
  if (markup.startsWith('<')) {
    return {
      html: markup,
      // Whoever shows the text has no use for it, and a long one takes a while.
      get plainText() {
        return plainTextOf(markup)
      },
    }
  }
  let stored: unknown
  try {
    stored = JSON.parse(content)
  } catch {
    return paragraph(content)
  }
  // A text of one number is good JSON too.
  if (typeof stored !== 'object' || stored === null) return paragraph(content)
  if (!Array.isArray(stored)) return { html: '', plainText: '' }
  const { html, text } = joined(stored.map(renderDocumentBlock))
  return { html, plainText: text.trim() }
}
