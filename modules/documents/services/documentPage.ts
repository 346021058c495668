import { escapeMarkup } from '~/modules/create/services/paint/markup'

/** The paper that a document is written for. Lengths are in inches. */
export type DocumentPageSettings = {
  size: string
  orientation: string
  marginTop: number
  marginBottom: number
  marginLeft: number
  marginRight: number
  headerText: string
  footerText: string
  showPageNumbers: boolean
  pageNumberPosition: string
  pageColor: string
  watermarkText: string
  watermarkOpacity: number
  columns: number
  pageBorderStyle: string
  pageBorderColor: string
  pageBorderWidth: number
}

type StoredSettings = { [Field in keyof DocumentPageSettings]?: unknown }

const numberOr = (value: unknown, otherwise: number) => (typeof value === 'number' ? value : otherwise)
const textOr = (value: unknown, otherwise: string) => (typeof value === 'string' ? value : otherwise)

/** Settings as they are stored, with the usual ones where none are. */
export function normalizePageSettings(stored: StoredSettings | null | undefined): DocumentPageSettings {
  const settings = stored ?? {}
  return {
    size: textOr(settings.size, 'letter'),
    orientation: textOr(settings.orientation, 'portrait'),
    marginTop: numberOr(settings.marginTop, 1),
    marginBottom: numberOr(settings.marginBottom, 1),
    marginLeft: numberOr(settings.marginLeft, 1),
    marginRight: numberOr(settings.marginRight, 1),
    headerText: textOr(settings.headerText, ''),
    footerText: textOr(settings.footerText, ''),
    showPageNumbers: settings.showPageNumbers === true,
    pageNumberPosition: textOr(settings.pageNumberPosition, 'bottom-center'),
    pageColor: textOr(settings.pageColor, ''),
    watermarkText: textOr(settings.watermarkText, ''),
    watermarkOpacity: numberOr(settings.watermarkOpacity, 0.15),
    columns: numberOr(settings.columns, 1),
    pageBorderStyle: textOr(settings.pageBorderStyle, 'none'),
    pageBorderColor: textOr(settings.pageBorderColor, '#000000'),
    pageBorderWidth: numberOr(settings.pageBorderWidth, 1),
  }
}

const papers: Record<string, [width: number, height: number] | undefined> = {
  letter: [8.5, 11],
  a4: [8.27, 11.69],
  legal: [8.5, 14],
  a3: [11.69, 16.54],
}

/** Nothing of a stored setting may end the rule that it stands in. */
const styleValue = (text: string) => text.replace(/[<>{};"\\]/g, '')

function pageStyles(settings: DocumentPageSettings): string {
  const { marginTop, marginRight, marginBottom, marginLeft, columns, pageColor, pageBorderStyle } = settings
  const paper = papers[settings.size] ?? [8.5, 11]
  const [width, height] = settings.orientation === 'landscape' ? paper.toReversed() : paper
  const margin = `${marginTop}in ${marginRight}in ${marginBottom}in ${marginLeft}in`
  const border = `${settings.pageBorderWidth}px solid ${styleValue(settings.pageBorderColor)}`
  const number = settings.showPageNumbers
    ? `@${settings.pageNumberPosition.replace(/[^a-z-]/g, '')}{content:counter(page)}`
    : ''
  return [
    `@page{size:${width}in ${height}in;margin:${margin};${number}}`,
    `html{background:${styleValue(pageColor) || '#ffffff'}}`,
    'body{font:11pt/1.5 system-ui,sans-serif;color:#1b1f24;overflow-wrap:break-word}',
    `@media screen{body{box-sizing:border-box;max-width:${width}in;margin:0 auto;padding:${margin}}}`,
    `main{${columns > 1 ? `columns:${columns};column-gap:0.5in;` : ''}${pageBorderStyle === 'none' ? '' : `border:${border};padding:0.25in`}}`,
    'img{max-width:100%}table{border-collapse:collapse}td,th{border:1px solid #c9ced6;padding:4px 8px;text-align:start;vertical-align:top}',
    'header,footer{color:#5b6470;font-size:9pt}hr{border:0;break-after:page}',
    `.watermark{position:fixed;inset:0;display:grid;place-items:center;font-size:72pt;rotate:-45deg;pointer-events:none;opacity:${settings.watermarkOpacity}}`,
  ].join('\n')
}

type WrittenDocument = { name: string; html: string; language: string; settings: DocumentPageSettings }

/** A document as a page of its own, which prints on its paper. */
export function documentPage({ name, html, language, settings }: WrittenDocument): string {
  const part = (element: string, text: string) =>
    text ? `<${element}>${escapeMarkup(text)}</${element.split(' ')[0]}>` : ''
  return `<!doctype html>
<html lang="${escapeMarkup(language)}">
<head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${escapeMarkup(name)}</title>
<style>
${pageStyles(settings)}
</style></head>
<body>
${part('div class="watermark"', settings.watermarkText)}${part('header', settings.headerText)}
<main>
${html}
</main>
${part('footer', settings.footerText)}
</body>
</html>
`
}
