import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { languageOfTag } from '~/packages/core/languages/formats'
import { pageBorder } from './pageBorder'
import {
  type DocumentPageSettings,
  type MarginPlace,
  marginTexts,
  pageFields,
  pageFieldValues,
  paperOf,
  readSectionSettings,
  settingsOfSection,
} from './pageSettings'
import { textRules } from './textStyles'

/** Nothing of a stored setting may end the rule that it stands in. */
const styleValue = (text: string) => text.replace(/[<>{};"\\]/g, '')

type WrittenDocument = { name: string; html: string; language: string; settings: DocumentPageSettings }
type Fields = { [field: string]: string }

/** A text of a margin as a value of `content`: its pages are counted by whoever prints them. */
function contentOf(text: string, values: Fields): string {
  const quoted = (words: string) =>
    words && `"${words.replaceAll(/[^\p{L}\p{N} ]/gu, (sign) => `\\${sign.codePointAt(0)?.toString(16)} `)}"`
  const parts: string[] = []
  let written = 0
  for (const found of text.matchAll(pageFields)) {
    const field = found[1]?.toLowerCase() ?? ''
    parts.push(quoted(text.slice(written, found.index)))
    parts.push(field === 'page' || field === 'pages' ? `counter(${field})` : quoted(values[field] ?? ''))
    written = found.index + found[0].length
  }
  parts.push(quoted(text.slice(written)))
  return parts.filter(Boolean).join(' ') || 'none'
}

/** The texts in the margins of some pages, as rules for these. */
function marginRules(settings: DocumentPageSettings, page: number, values: Fields): string {
  const places: [MarginPlace, string][] = [
    ['header', 'top'],
    ['footer', 'bottom'],
  ]
  return places
    .flatMap(([place, edge]) =>
      marginTexts(settings, place, page).map(
        (text, index) =>
          `@${edge}-${['left', 'center', 'right'][index]}{content:${contentOf(text, values)};color:#535a6a;font:9pt system-ui,sans-serif}`,
      ),
    )
    .join('')
}

function paperRules(settings: DocumentPageSettings, values: Fields, name = ''): string {
  const [width, height] = paperOf(settings)
  const { marginTop, marginRight, marginBottom, marginLeft, differentFirstPage, differentOddEven } = settings
  const margin = `${marginTop}in ${marginRight}in ${marginBottom}in ${marginLeft}in`
  return [
    `@page ${name}{size:${width}in ${height}in;margin:${margin};${marginRules(settings, 3, values)}}`,
    differentOddEven && `@page ${name}:left{${marginRules(settings, 2, values)}}`,
    differentFirstPage && `@page ${name}:first{${marginRules(settings, 1, values)}}`,
  ]
    .filter(Boolean)
    .join('\n')
}

/** Sections with paper or margins of their own, and the rules for their pages. */
function sectionRules({ html, settings }: WrittenDocument, values: Fields): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  return Array.from(body.querySelectorAll<HTMLElement>(':scope > section:not([data-type])'), (section, index) => {
    const own = settingsOfSection(settings, readSectionSettings(section))
    if (JSON.stringify(own) === JSON.stringify(settingsOfSection(settings, {}))) return ''
    const name = `section${index + 1}`
    return `${paperRules(own, values, name)}\nmain>section:nth-of-type(${index + 1}){page:${name}}`
  }).join('\n')
}

function pageStyles(written: WrittenDocument, values: Fields): string {
  const { settings } = written
  const { marginTop, marginRight, marginBottom, marginLeft, columns, pageColor, watermarkOpacity } = settings
  const margin = `${marginTop}in ${marginRight}in ${marginBottom}in ${marginLeft}in`
  const { border, boxShadow } = pageBorder(settings)
  const lines = border
    ? `border:${styleValue(border)};${boxShadow ? `box-shadow:${boxShadow};` : ''}padding:0.25in;box-decoration-break:clone;-webkit-box-decoration-break:clone`
    : ''
  return [
    paperRules(settings, values),
    sectionRules(written, values),
    `html{background:${styleValue(pageColor) || '#ffffff'}}`,
    `@media screen{body{box-sizing:border-box;max-width:${paperOf(settings)[0]}in;margin:0 auto;padding:${margin}}}`,
    `main{${columns > 1 ? `columns:${columns};column-gap:0.5in;` : ''}${lines}}`,
    textRules('main'),
    'header,footer{display:flex;justify-content:space-between;color:#5b6470;font:9pt system-ui,sans-serif}',
    '@media print{header,footer{display:none}}hr{border:0;break-after:page}section+section:not([data-type]){break-before:page}',
    `.watermark{position:fixed;inset:0;display:grid;place-items:center;font-size:72pt;rotate:-45deg;pointer-events:none;opacity:${watermarkOpacity}}`,
  ].join('\n')
}

/** A document as a page of its own, which prints on its paper with its headers and footers. */
export function documentPage(written: WrittenDocument): string {
  const { name, html, language, settings } = written
  const values = pageFieldValues({ title: name, page: 1, pages: 1, language })
  /** On a screen there are no pages to be counted. */
  const line = (place: MarginPlace) => {
    const texts = marginTexts(settings, place).map((text) =>
      /\{\{pages?\}\}/i.test(text)
        ? ''
        : text.replaceAll(pageFields, (_, field: string) => values[field.toLowerCase()] ?? ''),
    )
    const spans = texts.map((text) => `<span>${escapeMarkup(text)}</span>`).join('')
    return texts.some(Boolean) ? `<${place}>${spans}</${place}>` : ''
  }
  const watermark = settings.watermarkText && `<div class="watermark">${escapeMarkup(settings.watermarkText)}</div>`
  return `<!doctype html>
<html lang="${escapeMarkup(languageOfTag(language))}">
<head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${escapeMarkup(name)}</title>
<style>
${pageStyles(written, values)}
</style></head>
<body>
${watermark}${line('header')}
<main>
${html}
</main>
${line('footer')}
</body>
</html>
`
}
