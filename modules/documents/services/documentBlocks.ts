import { type DocumentBlock, documentContentToHtml, type ListItem, type Run, type TextMark } from './documentContent'
import { listGap, listStep } from '~/shared/writing/document/textStyles'

type NodeAttributes = {
  blockId?: string | null
  textAlign?: string | null
  level?: number
  indent?: number
  listStyleType?: string | null
  listScheme?: string | null
  listIndent?: number | null
  listGap?: number | null
  marginRight?: number | null
  checked?: boolean
  colspan?: number
  rowspan?: number
  src?: string | null
  alt?: string | null
  width?: number | string | null
  label?: string | null
  latex?: string
  /** What a reference to another place says. */
  text?: string
  numberText?: string
  excludeLabel?: boolean
  title?: string
  /** The lines of contents, a table of figures or a bibliography. */
  entries?: { text?: string; html?: string; page?: number }[]
  value?: string
  /** Of a place that letters fill. */
  name?: string
}

/** A piece of a document as its editor holds it. */
export type DocumentNode = {
  type?: string
  attrs?: NodeAttributes
  content?: DocumentNode[]
  text?: string
  marks?: { type: string; attrs?: { [name: string]: unknown } }[]
}

/** What blocks carry of each mark. All others, such as suggestions, stay behind. */
const carried: Record<string, (keyof TextMark)[] | undefined> = {
  bold: [],
  italic: [],
  underline: [],
  strike: [],
  code: [],
  superscript: [],
  subscript: [],
  link: ['href'],
  highlight: ['color'],
  textStyle: ['fontSize', 'fontFamily', 'color'],
}

/** Only what is there: a block without alignment has no field for it. */
function given<Fields extends object>(fields: Fields): { [Name in keyof Fields]?: NonNullable<Fields[Name]> } {
  const isGiven = ([, value]: [string, unknown]) =>
    value !== undefined && value !== null && value !== false && value !== '' && !(Array.isArray(value) && !value.length)
  return Object.fromEntries(Object.entries(fields).filter(isGiven)) as {
    [Name in keyof Fields]?: NonNullable<Fields[Name]>
  }
}

function runOf({ type, text, marks = [], attrs: own }: DocumentNode): Run {
  if (type?.startsWith('form')) return { type: 'text', text: String(own?.value ?? (own?.checked ? '☑' : '☐')) }
  if (type === 'mergeTag') return { type: 'text', text: `{{${own?.name ?? ''}}}` }
  if (type === 'equation') return { type: 'text', text: own?.latex ?? '' }
  if (type === 'crossReference' || type === 'citation') return { type: 'text', text: own?.text ?? own?.label ?? '' }
  if (type === 'footnoteRef') return { type: 'text', text: own?.label ?? '', marks: [{ type: 'superscript' }] }
  const kept = marks.flatMap((mark) => {
    const names = carried[mark.type]
    const attrs = given(Object.fromEntries((names ?? []).map((name) => [name, mark.attrs?.[name]])))
    return names ? [{ type: mark.type, ...(Object.keys(attrs).length > 0 && { attrs }) }] : []
  })
  return { type, ...given({ text, marks: kept }) }
}

const isInline = ({ type }: DocumentNode) =>
  type === 'text' ||
  type === 'hardBreak' ||
  type === 'footnoteRef' ||
  type === 'equation' ||
  type === 'crossReference' ||
  type === 'citation' ||
  type === 'mergeTag' ||
  type?.startsWith('form') === true

/** The text within a node. Where it has several lines, they are parted by breaks. */
function runsIn({ content = [] }: DocumentNode): Run[] {
  return content.flatMap((child, index) => {
    if (child.type === 'bookmark') return []
    if (isInline(child)) return runOf(child)
    const runs = runsIn(child)
    return index > 0 ? [{ type: 'hardBreak' }, ...runs] : runs
  })
}

const textOf = (runs: Run[]) => runs.map(({ type, text = '' }) => (type === 'hardBreak' ? '\n' : text)).join('')
const written = (node: DocumentNode) => {
  const content = runsIn(node)
  return { text: textOf(content), ...given({ content }) }
}

const inches = (pixels: number) => Math.round((pixels / 96) * 10_000) / 10_000

/** How far an item stands in, where it does not stand as usual. */
function indentationOf({ indent, listIndent, listGap: gap, marginRight }: NodeAttributes) {
  const right = typeof marginRight === 'number' && marginRight > 0 ? { right: inches(marginRight) } : undefined
  if (typeof listIndent !== 'number' && typeof gap !== 'number') return right
  const [hanging, room] = [Number(listIndent ?? Number(indent ?? 0) * listStep), Number(gap ?? listGap)]
  return { left: inches(hanging + room), firstLine: -inches(room), ...right }
}

const lists = new Set(['bulletList', 'orderedList', 'taskList'])

function itemOf({ attrs = {}, content = [] }: DocumentNode): ListItem {
  const sublist = content.find(({ type = '' }) => lists.has(type))
  return {
    ...written({ content: content.filter((child) => child !== sublist) }),
    ...given({
      id: attrs.blockId,
      level: Number(attrs.indent) || undefined,
      checked: attrs.checked === true,
      textAlign: content[0]?.attrs?.textAlign,
      indentation: indentationOf(attrs),
      children: sublist?.content?.map(itemOf),
      childrenType: sublist?.type === 'bulletList' ? undefined : sublist?.type,
    }),
  }
}

/** One paragraph, list or table as the rest of the system exchanges it. */
export function blockFromNode(node: DocumentNode): DocumentBlock {
  const { type = 'paragraph', attrs = {}, content = [] } = node
  const id = given({ id: attrs.blockId })
  if (lists.has(type)) {
    const { listStyleType, listScheme } = attrs
    return { ...id, type, items: content.map(itemOf), ...given({ listStyleType, listScheme }) }
  }
  if (type === 'table') {
    const rows = content.map((row) => ({
      cells: (row.content ?? []).map((cell) => ({
        ...given({ id: cell.attrs?.blockId, header: cell.type === 'tableHeader' }),
        text: textOf(runsIn(cell)),
        ...(typeof cell.attrs?.colspan === 'number' && { colspan: cell.attrs.colspan }),
        ...(typeof cell.attrs?.rowspan === 'number' && { rowspan: cell.attrs.rowspan }),
        ...given({ content: cell.content?.flatMap(blocksFromNode) }),
      })),
    }))
    return { ...id, type, rows }
  }
  if (isPicture(node)) {
    const { src, alt, width } = attrs
    return { ...id, type: 'image', src: String(src ?? ''), alt: String(alt ?? ''), ...given({ width }) }
  }
  if (type === 'footnoteContent') return { type, ...written(node), ...given({ label: attrs.label }) }
  if (type === 'horizontalRule') return { ...id, type: 'pageBreak' }
  const own = { level: attrs.level, textAlign: attrs.textAlign, indent: Number(attrs.indent) || undefined }
  const kind = ['heading', 'blockquote', 'codeBlock'].includes(type) ? type : 'paragraph'
  return { ...id, type: kind, ...written(node), ...given(own) }
}

const isPicture = ({ type }: DocumentNode) => type === 'image' || type === 'imageResize'

/** Only say where their blocks stand. */
const holders = new Set(['multiColumn', 'column', 'coverPage', 'textBox'])

/** A listing as plain lines, with its pages behind them. */
const linesOf = ({ title, entries = [] }: NodeAttributes): DocumentBlock[] => [
  ...(title ? [{ type: 'heading', level: 2, text: title }] : []),
  ...entries.map(({ text, html = '', page }) => ({
    type: 'paragraph',
    text: `${text ?? documentContentToHtml(`<p>${html}</p>`).plainText}${page ? `\t${page}` : ''}`,
  })),
]

/** A paragraph with pictures as blocks side by side: the pictures, and then its words. */
function blocksFromNode(node: DocumentNode): DocumentBlock[] {
  const { type = '', content = [], attrs = {} } = node
  if (holders.has(type)) return content.flatMap(blocksFromNode)
  if (attrs.entries) return linesOf(attrs)
  if (type === 'caption') {
    const field = [attrs.excludeLabel ? '' : attrs.label, attrs.numberText].filter(Boolean).join(' ')
    return [blockFromNode({ type: 'paragraph', content: [{ type: 'text', text: field }, ...content] })]
  }
  const pictures = content.filter(isPicture)
  if (pictures.length === 0) return [blockFromNode(node)]
  const words = content.filter((child) => !isPicture(child))
  return [...pictures.map(blockFromNode), ...(words.length > 0 ? [blockFromNode({ ...node, content: words })] : [])]
}

/** A whole text as a plain list of blocks. */
export const documentBlocks = ({ type, content = [] }: DocumentNode): DocumentBlock[] =>
  type === 'doc' || type === 'section' || type === 'notes'
    ? content.flatMap((part) =>
        part.type === 'section' || part.type === 'notes' ? documentBlocks(part) : blocksFromNode(part),
      )
    : []
