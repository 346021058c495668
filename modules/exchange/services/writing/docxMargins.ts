import { Footer, Header, PageNumber, Paragraph, TextRun } from 'docx'
import { TextWatermark } from 'docx/watermarks'
import {
  type DocumentPageSettings,
  type MarginPlace,
  marginTexts,
  pageFields,
} from '~/shared/writing/document/pageSettings'

const size = 18
const color = '5B6470'

type Named = { title: string; language: string }

/** The text of a header or footer; page fields count there by themselves. */
export function headerFooterRuns(text: string, { title, language }: Named): TextRun[] {
  const fields: Record<string, string> = {
    page: PageNumber.CURRENT,
    pages: PageNumber.TOTAL_PAGES,
    date: new Date().toLocaleDateString(language, { dateStyle: 'long' }),
    title,
  }
  // The names of fields come back between the pieces around them.
  return text
    .split(pageFields)
    .map((piece, at) => (at % 2 === 1 ? (fields[piece.toLowerCase()] ?? '') : piece))
    .filter(Boolean)
    .map((piece) => new TextRun({ children: [piece], size, color }))
}

/** One line with its three parts; nothing where all are empty. */
export function headerFooterParagraph(
  [left = '', center = '', right = '']: string[],
  named: Named,
  width: number,
): Paragraph | undefined {
  if (!left && !center && !right) return undefined
  const tab = () => new TextRun({ children: ['\t'] })
  return new Paragraph({
    children: [left, center, right].flatMap((part, at) => [
      ...(at > 0 ? [tab()] : []),
      ...headerFooterRuns(part, named),
    ]),
    tabStops: [
      { type: 'center', position: Math.round(width / 2) },
      { type: 'right', position: width },
    ],
  })
}

const pages = { default: 3, first: 1, even: 2 }

/** The headers and footers of a section; a first page and even ones have their own only where the settings say so. */
export function buildHeadersFooters(settings: DocumentPageSettings, named: Named, width: number) {
  const lineOf = (place: MarginPlace, page: number) => {
    const line = headerFooterParagraph(marginTexts(settings, place, page), named, width)
    const { watermarkText: text, watermarkOpacity: opacity } = settings
    const mark = place === 'header' && text && new Paragraph({ children: [new TextWatermark({ text, opacity })] })
    return { children: [line ?? new Paragraph(''), ...(mark ? [mark] : [])] }
  }
  const kinds = [
    'default' as const,
    ...(settings.differentFirstPage ? ['first' as const] : []),
    ...(settings.differentOddEven ? ['even' as const] : []),
  ]
  return {
    headers: Object.fromEntries(kinds.map((kind) => [kind, new Header(lineOf('header', pages[kind]))])),
    footers: Object.fromEntries(kinds.map((kind) => [kind, new Footer(lineOf('footer', pages[kind]))])),
  }
}
