import { escapeMarkup } from '~/packages/core/escapeMarkup'
import {
  allWithin,
  attributeOf,
  childAt,
  childrenOf,
  numberOf,
  type OfficePackage,
} from '~/modules/exchange/services/slides/officePackage'
import { type ListPlace, listOfParagraph, type WordBlock, withLabel } from './wordLists'
import { attributes, countOf, firstOf, inches, isSet, valueOf, type WordStyles } from './wordMarkup'
import { readMath } from './wordMath'
import { lookOfRun } from './wordRuns'

/** What a document of a word processor may hold and ours cannot. */
export type WordLoss = 'picture' | 'chart' | 'drawing' | 'object' | 'equation' | 'header'

export type WordReading = {
  file: OfficePackage
  styles: WordStyles
  place: (list: string, level: number) => ListPlace | undefined
  /** The address of a picture within the markup; nothing for one of a kind that no browser shows. */
  keepPicture: (path: string) => string | undefined
  miss: (what: WordLoss) => void
  marginLeft: number
  /** Fields and comments go on over the ends of paragraphs. */
  fields: Field[]
  comments: Set<string>
  /** The passages of comments that are no answers. */
  threads: Set<string>
  /** Within a quote as a whole, whose lines are no quotes of their own. */
  isQuoted?: boolean
  contents?: Contents
  /** Notes are counted in the order in which the text names them. */
  labelNote: (id: string, kind: string) => string
}

type Field = { instruction: string; isResult: boolean; isChecked?: boolean }
type Contents = { instruction: string; title: string; lines: { text: string; level: number }[] }

/** The part of a document that is being read: its pictures and links are named there. */
export type WordPart = { path: string; targets: Map<string, string> }

export const passageOf = (comment: string): string => `word-comment-${comment}`
export const noteOf = (kind: string, id: string): string => `word-${kind}-${id}`

/** A unit of the file is 1/9525 of a pixel. */
const fromUnits = (length: number | undefined) => Math.round((length ?? 0) / 9525)

type Side = 'left' | 'center' | 'right'

/** `side` is where the paragraph begins its lines: there stands a picture that goes along with the words. */
function readDrawing(
  drawing: Element,
  reading: WordReading,
  part: WordPart,
  side: Side,
): { inline: string; boxes: string[] } {
  const frame = childAt(drawing, 'inline') ?? childAt(drawing, 'anchor')
  const data = childAt(frame, 'graphic', 'graphicData')
  const extent = childAt(frame, 'extent')
  const [width, height] = [fromUnits(numberOf(extent, 'cx')), fromUnits(numberOf(extent, 'cy'))]
  const text = allWithin(data, 'txbxContent')[0]
  if (text) return { inline: '', boxes: [textBox(text, { width, height }, reading, part)] }
  const pictures = allWithin(data, 'blip')
  if (pictures.length === 0) {
    reading.miss(data?.getAttribute('uri')?.endsWith('chart') ? 'chart' : 'drawing')
    return { inline: '', boxes: [] }
  }
  const inline = pictures.map((picture) => {
    const src = reading.keepPicture(part.targets.get(attributeOf(picture, 'embed') ?? '') ?? '')
    if (!src) {
      reading.miss('picture')
      return ''
    }
    const alt = childAt(frame, 'docPr')?.getAttribute('descr') ?? ''
    const size = pictures.length === 1 ? { width, height } : {}
    return `<span data-image-wrapper=""${attributes(placeOf(frame, side))}><img${attributes({ src, alt, ...size })}></span>`
  })
  return { inline: inline.join(''), boxes: [] }
}

/** How the text goes on beside a picture. */
function placeOf(frame: Element | undefined, side: Side) {
  if (frame?.localName !== 'anchor') return { 'data-wrap': 'inline', 'data-position': side }
  const align = childAt(frame, 'positionH', 'align')?.textContent ?? ''
  const position = /right|outside/.test(align) ? 'right' : align === 'center' ? 'center' : 'left'
  const isBeside = ['wrapSquare', 'wrapTight', 'wrapThrough'].some((name) => childAt(frame, name))
  if (isBeside) return { 'data-wrap': 'square', 'data-position': position === 'center' ? 'left' : position }
  if (childAt(frame, 'wrapTopAndBottom')) return { 'data-wrap': 'inline', 'data-position': position }
  const offset = (side: string) => String(fromUnits(Number(childAt(frame, side, 'posOffset')?.textContent) || 0))
  return {
    'data-wrap': ['1', 'true'].includes(frame.getAttribute('behindDoc') ?? '') ? 'behind' : 'infront',
    'data-position': position,
    'data-offset-x': offset('positionH'),
    'data-offset-y': offset('positionV'),
  }
}

function textBox(text: Element, size: { width: number; height: number }, reading: WordReading, part: WordPart): string {
  const lines = childrenOf(text, 'p').flatMap((line) => readParagraph(line, reading, part))
  const plain = lines.map(({ html }) =>
    html.replace(/^<(h\d|blockquote|pre)\b/, '<p').replace(/<\/(h\d|pre)>$/, '</p>'),
  )
  const box = { 'data-wrap': 'inline', 'data-width': size.width || 240, 'data-height': size.height || 64 }
  const words = plain.filter((html) => html.startsWith('<p')).join('') || '<p></p>'
  return `<div data-type="text-box"${attributes(box)}><div class="aw-textbox-body">${words}</div></div>`
}

type Change = { kind: 'insert' | 'delete'; id: string; author: string; date: string }

function changeOf(element: Element): Change | undefined {
  const kind = { ins: 'insert', moveTo: 'insert', del: 'delete', moveFrom: 'delete' }[element.localName]
  return kind
    ? {
        kind: kind as Change['kind'],
        id: `word-${valueOf(element, 'id') ?? ''}`,
        author: valueOf(element, 'author') ?? '',
        date: valueOf(element, 'date') ?? '',
      }
    : undefined
}

type Line = {
  /** The paragraph in pieces, between which pages end. */
  pieces: string[]
  plain: string
  boxes: string[]
  /** The label of a caption that counts itself. */
  caption?: { number: string }
}

function readInline(paragraph: Element, reading: WordReading, part: WordPart, side: Side, heading: Heading): Line {
  const { styles, fields, comments } = reading
  const line: Line = { pieces: [''], plain: '', boxes: [] }
  const add = (html: string) => void (line.pieces[line.pieces.length - 1] += html)
  const fieldOf = (name: string) => fields.findLast(({ instruction }) => instruction.trimStart().startsWith(name))

  const write = (html: string, plain: string, look: Look) => {
    if (!html || fields.some(({ isResult }) => !isResult)) return
    if (fieldOf('SEQ')) {
      line.caption = { number: plain }
      return
    }
    const linked = /HYPERLINK\s+"([^"]+)"/.exec(fieldOf('HYPERLINK')?.instruction ?? '')?.[1]
    const address = look.address ?? linked
    let written = `${look.open}${html}${look.close}`
    if (address) written = `<a href="${escapeMarkup(address)}">${written}</a>`
    for (const comment of comments) written = `<span data-passage-id="${passageOf(comment)}">${written}</span>`
    if (look.change) {
      const { kind, id, author, date } = look.change
      const own = attributes({ 'data-suggestion-id': id, 'data-author': author, 'data-created-at': date })
      written = `<span data-suggestion-${kind}=""${own}>${written}</span>`
    }
    add(written)
    line.plain += plain
  }

  function readRun(run: Element, { address, change }: Surroundings): void {
    const isLink = address !== undefined || fieldOf('HYPERLINK') !== undefined
    const own = lookOfRun(childAt(run, 'rPr'), { styles, isLink, ...heading })
    if (own.isHidden) return
    const look = { ...own, address, change }
    for (const piece of Array.from(run.children)) {
      const name = piece.localName
      if (name === 't' || name === 'delText')
        write(escapeMarkup(piece.textContent ?? ''), piece.textContent ?? '', look)
      else if (name === 'tab' || name === 'ptab') write('\t', '\t', look)
      else if (name === 'noBreakHyphen') write('\u2011', '\u2011', look)
      else if (name === 'softHyphen') write('\u00ad', '', look)
      else if (name === 'sym') write(...symbolOf(piece), look)
      else if (name === 'br' && valueOf(piece, 'type') === 'page') line.pieces.push('')
      else if (name === 'br' || name === 'cr') write('<br>', '\n', look)
      else if (name === 'fldChar') readFieldSign(piece)
      else if (name === 'instrText') {
        const field = fields.at(-1)
        if (field) field.instruction += piece.textContent ?? ''
      } else if (name === 'footnoteReference' || name === 'endnoteReference') {
        const kind = name.slice(0, -'Reference'.length)
        const id = noteOf(kind, valueOf(piece, 'id') ?? '')
        const label = reading.labelNote(id, kind)
        const note = { 'data-note-id': id, 'data-note-type': kind, 'data-label': label }
        const mark = `<sup data-type="footnote-ref"${attributes(note)}>${label}</sup>`
        write(mark, '', { ...look, open: '', close: '' })
      } else if (name === 'drawing') addDrawing(piece)
      else if (name === 'AlternateContent') {
        const drawing = allWithin(childAt(piece, 'Choice'), 'drawing')[0]
        if (drawing) addDrawing(drawing)
      } else if (name === 'pict' || name === 'object') readOldPicture(piece)
    }
  }

  function readFieldSign(sign: Element): void {
    const kind = valueOf(sign, 'fldCharType')
    if (kind === 'begin') {
      const box = childAt(sign, 'ffData', 'checkBox')
      const isChecked = box && isSet(childAt(box, 'checked') ?? childAt(box, 'default'))
      fields.push({ instruction: '', isResult: false, isChecked })
    }
    const field = fields.at(-1)
    if (kind === 'separate' && field) {
      field.isResult = true
      beginContents(field, reading)
    }
    if (kind !== 'end') return
    fields.pop()
    if (field?.isChecked !== undefined) add(checkbox(field.isChecked))
  }

  function addDrawing(drawing: Element): void {
    const { inline, boxes } = readDrawing(drawing, reading, part, side)
    add(inline)
    line.boxes.push(...boxes)
  }

  /** Pictures as older programs wrote them. */
  function readOldPicture(holder: Element): void {
    const [text] = allWithin(holder, 'txbxContent')
    const [image] = allWithin(holder, 'imagedata')
    if (text) line.boxes.push(textBox(text, { width: 240, height: 64 }, reading, part))
    else if (image) {
      const src = reading.keepPicture(part.targets.get(attributeOf(image, 'id') ?? '') ?? '')
      const style = image.parentElement?.getAttribute('style') ?? ''
      const sizeOf = (name: string) => {
        const size = new RegExp(`(?:^|;)\\s*${name}:\\s*([\\d.]+)pt`).exec(style)?.[1]
        return size && Math.round((Number(size) * 96) / 72)
      }
      if (src)
        add(
          `<span data-image-wrapper="" data-wrap="inline" data-position="${side}"><img${attributes({ src, width: sizeOf('width'), height: sizeOf('height') })}></span>`,
        )
      else reading.miss(holder.localName === 'object' ? 'object' : 'picture')
    } else if (holder.localName === 'object') reading.miss('object')
  }

  function walk(parent: Element, around: Surroundings): void {
    for (const child of Array.from(parent.children)) {
      const name = child.localName
      const change = changeOf(child)
      if (name === 'r') readRun(child, around)
      else if (change) walk(child, { ...around, change })
      else if (name === 'hyperlink')
        walk(child, { ...around, address: part.targets.get(attributeOf(child, 'id') ?? '') })
      else if (name === 'smartTag' || name === 'customXml') walk(child, around)
      else if (name === 'sdt') {
        const box = childAt(child, 'sdtPr', 'checkbox')
        if (box) add(checkbox(isChecked(box)))
        else walk(childAt(child, 'sdtContent') ?? child, around)
      } else if (name === 'fldSimple') {
        fields.push({ instruction: valueOf(child, 'instr') ?? '', isResult: true })
        walk(child, around)
        fields.pop()
      } else if (name === 'commentRangeStart') {
        const id = valueOf(child, 'id') ?? ''
        if (reading.threads.has(passageOf(id))) comments.add(id)
      } else if (name === 'commentRangeEnd') comments.delete(valueOf(child, 'id') ?? '')
      else if (name === 'bookmarkStart' && !/^_|^$/.test(valueOf(child, 'name') ?? ''))
        add(`<span data-type="bookmark"${attributes({ 'data-name': valueOf(child, 'name') })}></span>`)
      else if (name === 'oMath' || name === 'oMathPara') {
        const latex = readMath(child)
        const display = name === 'oMathPara' ? 'block' : 'inline'
        if (latex)
          add(`<span${attributes({ 'data-latex': latex, 'data-display': display })}>${escapeMarkup(latex)}</span>`)
        else reading.miss('equation')
      }
    }
  }
  walk(paragraph, {})
  return line
}

type Surroundings = { address?: string; change?: Change }
type Look = { open: string; close: string } & Surroundings
type Heading = { paragraphStyle: string | undefined; isHeading: boolean; hasHouseLook: boolean }

const checkbox = (isOn: boolean) =>
  `<span data-form-field="checkbox"${attributes({ 'data-checked': isOn && 'true' })}></span>`
const isChecked = (box: Element) => ['1', 'true'].includes(attributeOf(childAt(box, 'checked'), 'val') ?? '')

/** A sign of a font of signs has a place of its own there: only those that any font has are known. */
function symbolOf(symbol: Element): [html: string, plain: string] {
  const known: Record<string, string> = { F0FC: '✓', F0FE: '☑', F0A8: '☐', F06F: '☐', F0B7: '•', F0E0: '→', F0D8: '➤' }
  const code = (valueOf(symbol, 'char') ?? '').toUpperCase()
  const sign = known[code] ?? (code.startsWith('F0') ? '' : String.fromCodePoint(Number.parseInt(code, 16) || 32))
  return [escapeMarkup(sign), sign]
}

function beginContents({ instruction }: Field, reading: WordReading): void {
  if (/^\s*TOC\b/.test(instruction)) reading.contents = { title: '', ...reading.contents, instruction, lines: [] }
}

const lastTab = /\t([^\t]*)$/

function contentsBlock({ instruction, title, lines }: Contents): string {
  const figures = /\\c\s+"([^"]+)"/.exec(instruction)?.[1]
  const levels = /\\o\s+"\d-(\d)"/.exec(instruction)?.[1]
  const own = figures
    ? { 'data-type': 'table-of-figures', 'data-label': figures }
    : { 'data-type': 'table-of-contents', 'data-levels': levels ?? '3' }
  const entries = lines.map(({ text, level }) => {
    const page = lastTab.exec(text)?.[1]?.trim() ?? ''
    const words = text.replace(lastTab, '').replace(/\t/g, ' ').trim()
    return `<p class="doc-listing-entry"${attributes({ 'data-level': level, 'data-page': page })}><span class="doc-listing-text">${escapeMarkup(words)}</span><span class="doc-listing-page">${escapeMarkup(page)}</span></p>`
  })
  const heading = title && `<p class="doc-listing-title">${escapeMarkup(title)}</p>`
  return `<div class="doc-listing"${attributes(own)}>${heading}${entries.join('')}</div>`
}

/** A large first letter stands in a frame, as a paragraph of its own. It is put back before the rest of its word. */
export function joinLargeLetters(body: Element): void {
  for (const frame of allWithin(body, 'framePr')) {
    const letter = frame.parentElement?.parentElement
    const rest = letter?.nextElementSibling
    const kind = valueOf(frame, 'dropCap') ?? 'none'
    if (!letter || rest?.localName !== 'p' || kind === 'none') continue
    const sizes = new Set(['sz', 'szCs', 'position'])
    for (const look of allWithin(letter, 'rPr'))
      for (const one of Array.from(look.children)) if (sizes.has(one.localName)) one.remove()
    const runs = Array.from(letter.children).filter(({ localName }) => localName !== 'pPr')
    const properties = childAt(rest, 'pPr')
    if (properties) properties.after(...runs)
    else rest.prepend(...runs)
    letter.remove()
  }
}

const aligns: Record<string, string> = { center: 'center', right: 'right', end: 'right', both: 'justify' }
/** Where a paragraph is read from the right, its end is at the left. */
const mirroredAligns: typeof aligns = { ...aligns, right: 'left', end: 'left' }

export function readParagraph(paragraph: Element, reading: WordReading, part: WordPart): WordBlock[] {
  const { styles, fields } = reading
  const own = childAt(paragraph, 'pPr')
  const style = valueOf(childAt(own, 'pStyle'))
  const chain = styles.chain(style, 'paragraph')
  const from = [own, ...chain.map((one) => childAt(one, 'pPr'))]
  const names = chain.map((one) => (valueOf(childAt(one, 'name')) ?? '').toLowerCase())
  const outline = names.map((name) => /^heading (\d)$/.exec(name)?.[1]).find(Boolean)
  const isTitle = names[0] === 'title'
  const level = isTitle ? 1 : outline ? Math.min(4, Number(outline)) : undefined
  const align = (isSet(firstOf(from, 'bidi')) ? mirroredAligns : aligns)[valueOf(firstOf(from, 'jc')) ?? '']
  const side = align === 'center' || align === 'right' ? align : 'left'
  const line = readInline(paragraph, reading, part, side, {
    paragraphStyle: style,
    isHeading: level !== undefined,
    hasHouseLook: level !== undefined || /^(?:(?:foot|end)note text|caption|quote)$/.test(names[0] ?? ''),
  })

  const { contents } = reading
  if (contents && contents.instruction) {
    const entry = Number(/^toc (\d)$/.exec(names[0] ?? '')?.[1] ?? 1)
    if (line.plain.trim()) contents.lines.push({ text: line.plain, level: entry })
    if (fields.some(({ instruction }) => instruction === contents.instruction)) return []
    reading.contents = undefined
    return [{ html: contentsBlock(contents) }]
  }
  if (names[0] === 'toc heading') {
    reading.contents = { instruction: '', title: line.plain.trim(), lines: [] }
    return []
  }

  const place = listOfParagraph(from)
  const counted = place && reading.place(place.list, place.level)
  const indent = countOf(firstOf(from, 'ind'), 'left') ?? countOf(firstOf(from, 'ind'), 'start') ?? 0
  const stops = childrenOf(firstOf(from, 'tabs'), 'tab')
    .filter((stop) => valueOf(stop, 'val') !== 'clear')
    .map((stop) => inches(countOf(stop, 'pos') ?? 0) + reading.marginLeft)
  const isQuoteStyle = names.some((name) => name.endsWith('quote'))
  const isQuote = isQuoteStyle && !reading.isQuoted
  const shape = attributes({
    'data-indent':
      counted || isQuoteStyle || reading.isQuoted || indent < 360
        ? undefined
        : Math.min(8, Math.round(indent / 720)) || undefined,
    'data-tab-stops': stops.length > 0 ? stops.map((stop) => Math.round(stop * 100) / 100).join(' ') : undefined,
    style: align && `text-align: ${align}`,
  })
  const wrap = (html: string) => {
    if (line.caption && names.includes('caption')) return captionBlock(html, line)
    if (level) return `<h${level}${shape}>${html}</h${level}>`
    return isQuote ? `<blockquote><p${shape}>${html}</p></blockquote>` : `<p${shape}>${html}</p>`
  }
  const isItem = counted && !level && !isQuote
  const blocks = line.pieces.flatMap((html, index): WordBlock[] => {
    const isRest = line.pieces.length > 1 && html === ''
    const written = isRest ? [] : [{ html: wrap(html), ...(isItem && { item: counted }) }]
    return index > 0 ? [{ html: '<hr>' }, ...written] : written
  })
  const [first] = blocks
  if (first && counted && !isItem) first.html = withLabel(first.html, counted.label)
  const begins = isSet(firstOf(from, 'pageBreakBefore')) ? [{ html: '<hr>', isOwnPage: true }] : []
  return [...begins, ...blocks, ...line.boxes.map((html) => ({ html }))]
}

/** "Figure 2: The kiln" counts itself from here on. */
function captionBlock(html: string, { plain, caption }: Line): string {
  const label = /^\s*([\p{L} ]*\p{L})/u.exec(plain)?.[1] ?? ''
  const own = { 'data-label': label, 'data-number': caption?.number, 'data-number-text': caption?.number }
  const colon = /[^\s:.–-]/.test(plain.replace(label, '')) ? ': ' : ''
  // What is between label and words may have a look of its own.
  const words = html
    .replace(label, '')
    .replace(/^(?:<[^>]+>|[\s:.–-])*/, (begin) => `${begin.replace(/(<[^>]+>)|[^<]+/g, '$1')}${colon}`)
  return `<p data-type="caption" class="doc-caption"${attributes(own)}><span class="doc-caption-text">${words}</span></p>`
}
