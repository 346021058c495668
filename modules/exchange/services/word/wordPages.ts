import {
  allWithin,
  attributeOf,
  childAt,
  childrenOf,
  type OfficePackage,
} from '~/modules/exchange/services/slides/officePackage'
import { type DocumentPageSettings, papers } from '~/shared/writing/document/pageSettings'
import type { WordLoss } from './wordParagraphs'
import { colorOf, countOf, firstOf, inches, isSet, valueOf, type WordStyles } from './wordMarkup'

type Settings = Partial<DocumentPageSettings>

const sides = { marginTop: 'top', marginBottom: 'bottom', marginLeft: 'left', marginRight: 'right' } as const

/** The paper that comes closest. */
function paperOf(width: number, height: number): string {
  const [short, long] = [Math.min(width, height), Math.max(width, height)]
  const away = ([wide, high]: [number, number]) => Math.abs(wide - short) + Math.abs(high - long)
  return Object.entries(papers).toSorted(([, one], [, other]) => away(one) - away(other))[0]?.[0] ?? 'a4'
}

export const isLandscape = (section: Element | undefined): boolean => {
  const size = childAt(section, 'pgSz')
  return (countOf(size, 'w') ?? 0) > (countOf(size, 'h') ?? 1)
}

export const marginsOf = (section: Element | undefined): { [Side in keyof typeof sides]?: number } => {
  const margins = childAt(section, 'pgMar')
  const read = Object.entries(sides).map(([name, side]) => [name, countOf(margins, side)])
  // Above and below a margin that must not grow has a sign before it.
  return Object.fromEntries(
    read.flatMap(([name, length]) => (length === undefined ? [] : [[name, inches(Math.abs(Number(length)))]])),
  )
}

const fields: [RegExp, string][] = [
  [/^\s*PAGE\b/, '{{page}}'],
  [/^\s*(NUMPAGES|SECTIONPAGES)\b/, '{{pages}}'],
  [/^\s*(DATE|TIME|SAVEDATE|PRINTDATE|CREATEDATE)\b/, '{{date}}'],
  [/^\s*(TITLE|FILENAME|DOCPROPERTY\s+"?Title)/i, '{{title}}'],
]
const fieldText = (instruction: string) => fields.find(([name]) => name.test(instruction))?.[1]

/** The text of a line with its page fields, and a tab before each next part. */
function lineText(paragraph: Element): string {
  let text = ''
  const open: { instruction: string; isResult: boolean }[] = []
  const known = () => open.some(({ instruction, isResult }) => !isResult || fieldText(instruction) !== undefined)
  for (const element of Array.from(paragraph.getElementsByTagName('*'))) {
    const name = element.localName
    if (name === 'fldSimple') {
      const field = fieldText(valueOf(element, 'instr') ?? '')
      if (field) text += field
      for (const result of field ? allWithin(element, 't') : []) result.textContent = ''
    } else if (name === 'instrText') {
      const field = open.at(-1)
      if (field) field.instruction += element.textContent ?? ''
    } else if (name === 'fldChar') {
      const kind = valueOf(element, 'fldCharType')
      if (kind === 'begin') open.push({ instruction: '', isResult: false })
      const field = open.at(-1)
      if (kind === 'separate' && field) field.isResult = true
      if (kind === 'end') text += fieldText(open.pop()?.instruction ?? '') ?? ''
    } else if (name === 'tab' && element.parentElement?.localName === 'r') text += '\t'
    else if (name === 'ptab') text += '\t'
    else if (name === 't' && !known()) text += element.textContent ?? ''
  }
  return text
}

/** The start, the middle and the end of the lines above or below the text. */
function partsOf(root: Element | undefined, styles: WordStyles): string[] {
  const parts = ['', '', '']
  for (const paragraph of allWithin(root, 'p')) {
    const own = childAt(paragraph, 'pPr')
    const from = [
      own,
      ...styles.chain(valueOf(childAt(own, 'pStyle')), 'paragraph').map((style) => childAt(style, 'pPr')),
    ]
    const stops = childrenOf(firstOf(from, 'tabs'), 'tab')
      .filter((stop) => valueOf(stop) !== 'clear')
      .map((stop) => (valueOf(stop) === 'right' || valueOf(stop) === 'end' ? 2 : 1))
    const align = { center: 1, right: 2, end: 2 }[valueOf(firstOf(from, 'jc')) ?? ''] ?? 0
    for (const [index, text] of lineText(paragraph).split('\t').entries()) {
      const part = index === 0 ? align : (stops[index - 1] ?? Math.min(2, index))
      if (text.trim()) parts[part] = [parts[part], text.trim()].filter(Boolean).join(' ')
    }
  }
  return parts
}

type Reading = { file: OfficePackage; styles: WordStyles; targets: Map<string, string>; miss: (what: WordLoss) => void }

const places = { default: '', first: 'first', even: 'even' }

/** Headers and footers of a section, as page settings have them. */
export function marginTextsOf(section: Element | undefined, { file, styles, targets, miss }: Reading): Settings {
  const texts: Record<string, string> = {}
  for (const place of ['header', 'footer'] as const) {
    for (const reference of childrenOf(section, `${place}Reference`)) {
      const kind = places[(valueOf(reference, 'type') ?? 'default') as keyof typeof places]
      const id = attributeOf(reference, 'id') ?? ''
      const root = file.xml(targets.get(id) ?? '')
      const mark = allWithin(root, 'textpath')[0]?.getAttribute('string')
      if (mark) texts.watermarkText = mark
      else if (allWithin(root, 'blip').length > 0) miss('header')
      const own = kind ? `${kind}${place === 'header' ? 'Header' : 'Footer'}` : place
      for (const [index, text] of partsOf(root, styles).entries())
        if (text) texts[`${own}${['Left', 'Center', 'Right'][index]}`] = text
    }
  }
  return texts
}

const noteFormats: Record<string, string> = {
  decimal: '1',
  lowerLetter: 'a',
  upperLetter: 'A',
  lowerRoman: 'i',
  upperRoman: 'I',
  chicago: '*',
}

/** The paper of a document: that of its first section. */
export function readPageSettings(
  section: Element | undefined,
  reading: Reading & { setup: Element | undefined; root: Element },
): Settings {
  const { setup, root } = reading
  const size = childAt(section, 'pgSz')
  const [width, height] = [countOf(size, 'w'), countOf(size, 'h')]
  const ground = colorOf(valueOf(childAt(root, 'background'), 'color'))
  const border = childAt(section, 'pgBorders', 'top')
  const notes =
    noteFormats[valueOf(childAt(setup, 'footnotePr', 'numFmt') ?? childAt(section, 'footnotePr', 'numFmt')) ?? '']
  const endnotes =
    noteFormats[valueOf(childAt(setup, 'endnotePr', 'numFmt') ?? childAt(section, 'endnotePr', 'numFmt')) ?? '']
  return {
    ...(width && height && { size: paperOf(inches(width), inches(height)) }),
    ...marginsOf(section),
    ...marginTextsOf(section, reading),
    differentFirstPage: isSet(childAt(section, 'titlePg')),
    differentOddEven: isSet(childAt(setup, 'evenAndOddHeaders')),
    ...(ground && isSet(childAt(setup, 'displayBackgroundShape')) && { pageColor: ground }),
    ...(border &&
      isSet(border) && {
        pageBorderStyle: 'solid',
        pageBorderColor: colorOf(valueOf(border, 'color')) ?? '#000000',
        pageBorderWidth: Math.max(1, Math.round((countOf(border, 'sz') ?? 8) / 6)),
      }),
    ...(notes && { footnoteFormat: notes }),
    ...(endnotes && { endnoteFormat: endnotes }),
  }
}
