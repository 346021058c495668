import { inSlices, type Slicing } from '~/shared/drawing/svg/inSlices'
import { writeCount } from '~/shared/writing/document/listLabels'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'
import {
  allWithin,
  attributeOf,
  childAt,
  childrenOf,
  type OfficePackage,
  openOfficePackage,
} from '~/modules/exchange/services/slides/officePackage'
import { TooMuch } from '~/packages/core/files/unpack'
import { quoteTag, type TextComment } from '~/modules/exchange/services/writing/snapshot'
import { createListCounter, joinLists, type WordBlock } from './wordLists'
import { attributes, countOf, readStyles, valueOf } from './wordMarkup'
import { isLandscape, marginsOf, marginTextsOf, readPageSettings } from './wordPages'
import {
  joinLargeLetters,
  noteOf,
  passageOf,
  readParagraph,
  type WordLoss,
  type WordPart,
  type WordReading,
} from './wordParagraphs'
import { readTable } from './wordTables'

/** A document as our own markup. Its pictures have addresses of their own within that. */
export type WordText = {
  html: string
  settings: Partial<DocumentPageSettings>
  pictures: Map<string, File>
  comments: TextComment[]
  /** What did not come along, and how many of each. */
  missing: Map<WordLoss, number>
}

/** Why a file cannot be read. */
export type WordProblem = 'old' | 'locked' | 'too much' | 'damaged'

/** Programs before 2007 wrote such files; today's keep documents with a password in them. */
const oldSignature = [0xd0, 0xcf, 0x11, 0xe0]
const lockedName = 'EncryptedPackage'

async function signatureProblem(file: Blob): Promise<WordProblem | undefined> {
  const begin = new Uint8Array(await file.slice(0, 4).arrayBuffer())
  if (!oldSignature.every((byte, at) => begin[at] === byte)) return undefined
  const text = new TextDecoder('utf-16le').decode(await file.slice(0, 2 ** 20).arrayBuffer())
  const end = new TextDecoder('utf-16le').decode(await file.slice(-(2 ** 16) & ~1).arrayBuffer())
  return `${text}${end}`.includes(lockedName) ? 'locked' : 'old'
}

const mainPart = 'officeDocument'

/** Opens a file of a word processor, or says why that does not work. */
export async function openWordFile(file: Blob): Promise<OfficePackage | WordProblem> {
  const problem = await signatureProblem(file)
  if (problem) return problem
  const opened = await openOfficePackage(file).catch((error: unknown) =>
    error instanceof TooMuch ? 'too much' : undefined,
  )
  if (opened === 'too much') return opened
  const path = opened?.related('', mainPart) ?? 'word/document.xml'
  return opened && childAt(opened.xml(path), 'body') ? opened : 'damaged'
}

/** The first number of notes, and the style that writes it. */
const countStyles: Record<string, string> = { a: 'lower-alpha', A: 'upper-alpha', i: 'lower-roman', I: 'upper-roman' }

const kinds: Record<string, string> = {
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  webp: 'image/webp',
  svg: 'image/svg+xml',
}

/** The words of a note or a comment, with breaks between their lines. */
const linesOf = (note: Element, reading: WordReading, part: WordPart) =>
  childrenOf(note, 'p')
    .flatMap((line) => readParagraph(line, reading, part))
    .map(({ html }) => html.replace(/^<p[^>]*>|<\/p>$/g, ''))

function readNotes(reading: WordReading, main: string): string {
  const notes = ['footnote', 'endnote'].flatMap((kind) => {
    const path = reading.file.related(main, `${kind}s`) ?? ''
    const part = { path, targets: reading.file.targets(path) }
    // The first ones are the lines between text and notes.
    const own = childrenOf(reading.file.xml(path), kind).filter(
      (note) => !valueOf(note, 'type') || valueOf(note, 'type') === 'normal',
    )
    return own.map((note) => {
      const id = noteOf(kind, valueOf(note, 'id') ?? '')
      const names = { 'data-note-id': id, 'data-note-type': kind, 'data-label': reading.labelNote(id, kind) }
      const text = linesOf(note, reading, part).join('<br>').trimStart()
      return `<div data-type="footnote-content"${attributes(names)}><span class="footnote-text">${text}</span></div>`
    })
  })
  return notes.length > 0 ? `<section data-type="notes">${notes.join('')}</section>` : ''
}

function readComments(file: OfficePackage, main: string): TextComment[] {
  const more = new Map(
    childrenOf(file.xml(file.related(main, 'commentsExtended') ?? ''), 'commentEx').map((one) => [
      attributeOf(one, 'paraId'),
      one,
    ]),
  )
  const comments = childrenOf(file.xml(file.related(main, 'comments') ?? ''), 'comment').flatMap((comment) => {
    const lines = childrenOf(comment, 'p')
    const paragraph = attributeOf(lines.at(-1), 'paraId')
    const known = more.get(paragraph)
    const words = lines.map((line) =>
      allWithin(line, 't')
        .map(({ textContent }) => textContent)
        .join(''),
    )
    const said = {
      text: words.join('\n').trim(),
      author: valueOf(comment, 'author') ?? '',
      date: valueOf(comment, 'date') ?? '',
    }
    const thread = {
      passageId: passageOf(valueOf(comment, 'id') ?? ''),
      isResolved: attributeOf(known, 'done') === '1',
    }
    return said.text ? [{ said, thread, paragraph, parent: attributeOf(known, 'paraIdParent') }] : []
  })
  return comments
    .filter(({ parent }) => !parent)
    .map(({ said, thread, paragraph }) => ({
      ...said,
      ...thread,
      replies: comments.filter(({ parent }) => parent && parent === paragraph).map((reply) => reply.said),
    }))
}

type Section = { blocks: WordBlock[]; properties: Element | undefined }

function* readSections(body: Element, reading: WordReading, part: WordPart): Generator<number, Section[]> {
  const sections: Section[] = []
  let blocks: WordBlock[] = []
  const end = (properties: Element | undefined) => {
    const before = sections.at(-1)
    // One that goes on on the same page has no paper of its own.
    if (before && valueOf(childAt(properties, 'type')) === 'continuous') before.blocks.push(...blocks)
    else sections.push({ blocks, properties })
    blocks = []
  }
  const readBlocks = (holder: Element): WordBlock[] => Array.from(holder.children).flatMap(readBlock)
  const readBlock = (element: Element): WordBlock[] => {
    if (element.localName === 'p') return readParagraph(element, reading, part)
    if (element.localName === 'tbl')
      return [
        {
          html: readTable(element, reading.styles, (cell) =>
            joinLists(readBlocks(cell))
              .filter((html) => html !== '<hr>')
              .join(''),
          ),
        },
      ]
    if (element.localName === 'sdt') {
      const content = childAt(element, 'sdtContent') ?? element
      if (reading.isQuoted || valueOf(childAt(element, 'sdtPr', 'tag')) !== quoteTag) return readBlocks(content)
      reading.isQuoted = true
      const quoted = joinLists(readBlocks(content)).filter((html) => html !== '<hr>')
      reading.isQuoted = false
      return [{ html: `<blockquote>${quoted.join('')}</blockquote>` }]
    }
    if (element.localName === 'altChunk') reading.miss('object')
    return ['ins', 'customXml', 'moveTo'].includes(element.localName) ? readBlocks(element) : []
  }
  const all = Array.from(body.children)
  for (const [index, element] of all.entries()) {
    for (const block of readBlock(element)) {
      const hasJustBegun = blocks.at(-1)?.html === '<hr>'
      if (!block.isOwnPage || !hasJustBegun) blocks.push(block)
    }
    const properties = childAt(element, 'pPr', 'sectPr')
    if (properties) end(properties)
    yield index / all.length
  }
  if (blocks.length > 0 || sections.length === 0) end(childAt(body, 'sectPr'))
  return sections
}

/** Reads a document with its suggestions, notes and comments. It runs a little at a time. */
export async function readWordFile(source: Blob, slicing: Slicing = {}): Promise<WordText | WordProblem> {
  const file = await openWordFile(source)
  if (typeof file === 'string') return file
  const main = file.related('', mainPart) ?? 'word/document.xml'
  const root = file.xml(main)
  const body = childAt(root, 'body')
  if (!root || !body) return 'damaged'
  joinLargeLetters(body)
  const xmlOf = (kind: string) => file.xml(file.related(main, kind) ?? '')
  const pictures = new Map<string, File>()
  const addresses = new Map<string, string>()
  const missing = new Map<WordLoss, number>()
  const miss = (what: WordLoss) => void missing.set(what, (missing.get(what) ?? 0) + 1)
  const styles = readStyles(xmlOf('styles'))
  const part = { path: main, targets: file.targets(main) }
  const first =
    Array.from(body.children, (block) => childAt(block, 'pPr', 'sectPr')).find(Boolean) ?? childAt(body, 'sectPr')
  const settings = readPageSettings(first, {
    file,
    styles,
    miss,
    targets: part.targets,
    setup: xmlOf('settings'),
    root,
  })

  function keepPicture(path: string): string | undefined {
    const known = addresses.get(path)
    if (known) return known
    const kind = kinds[path.split('.').at(-1)?.toLowerCase() ?? '']
    const bytes = kind && file instanceof Object ? file.file(path) : undefined
    if (!kind || !bytes) return undefined
    const address = `/word-picture-${pictures.size + 1}`
    pictures.set(address, new File([bytes], path.split('/').at(-1) ?? 'picture', { type: kind }))
    addresses.set(path, address)
    return address
  }

  const labels = new Map<string, string>()
  const counts: Record<string, number> = {}
  function labelNote(id: string, kind: string): string {
    const known = labels.get(id)
    if (known) return known
    const count = (counts[kind] = (counts[kind] ?? 0) + 1)
    const format = kind === 'endnote' ? (settings.endnoteFormat ?? 'i') : settings.footnoteFormat
    labels.set(id, writeCount(countStyles[format ?? '1'] ?? 'decimal', count))
    return labels.get(id) ?? ''
  }

  const comments = readComments(file, main)
  const reading: WordReading = {
    labelNote,
    file,
    styles,
    place: createListCounter(xmlOf('numbering')),
    keepPicture,
    miss,
    marginLeft: settings.marginLeft ?? 1,
    fields: [],
    comments: new Set(),
    threads: new Set(comments.map(({ passageId }) => passageId)),
  }
  const sections = await inSlices(readSections(body, reading, part), slicing)
  const lies = sections.every(({ properties }) => isLandscape(properties))
  const texts = sections.map(({ blocks, properties }, index) => {
    const own =
      index > 0 ? ownSettings(properties, { file, styles, miss: () => undefined, targets: part.targets }, settings) : {}
    const paper = { 'data-orientation': !lies && isLandscape(properties) && 'landscape', ...own }
    return `<section${attributes(paper)}>${joinLists(blocks).join('') || '<p></p>'}</section>`
  })
  const html = texts.join('') + readNotes(reading, main)
  return {
    html,
    settings: { ...settings, orientation: lies ? 'landscape' : 'portrait' },
    pictures,
    comments,
    missing,
  }
}

/** What a later section has that the first one has not. */
function ownSettings(
  properties: Element | undefined,
  reading: Parameters<typeof marginTextsOf>[1],
  settings: Partial<DocumentPageSettings>,
): { [attribute: string]: string | number | undefined } {
  const margins = Object.entries(marginsOf(properties)).filter(
    ([name, length]) => length !== settings[name as 'marginTop'],
  )
  const texts = marginTextsOf(properties, reading)
  const lineOf = (place: 'header' | 'footer') => {
    const parts = (['Left', 'Center', 'Right'] as const).map((slot) => texts[`${place}${slot}`] ?? '')
    const before = (['Left', 'Center', 'Right'] as const).map((slot) => settings[`${place}${slot}`] ?? '')
    return parts.some(Boolean) && parts.join('\t') !== before.join('\t') ? parts.join('\t') : undefined
  }
  return {
    ...Object.fromEntries(
      margins.map(([name, length]) => [`data-margin-${name.slice('margin'.length).toLowerCase()}`, length]),
    ),
    'data-header-text': lineOf('header'),
    'data-footer-text': lineOf('footer'),
    'data-page-number-start': countOf(childAt(properties, 'pgNumType'), 'start'),
  }
}
