import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { type DocumentPageSettings, marginParts, paperOf } from './pageSettings'
import { textRules } from './textStyles'

/** Nothing of a stored setting may end the rule that it stands in. */
const styleValue = (text: string) => text.replace(/[<>{};"\\]/g, '')

function pageStyles(settings: DocumentPageSettings): string {
  const { marginTop, marginRight, marginBottom, marginLeft, columns, pageColor, pageBorderStyle } = settings
  const [width, height] = paperOf(settings)
  const margin = `${marginTop}in ${marginRight}in ${marginBottom}in ${marginLeft}in`
  const border = `${settings.pageBorderWidth}px solid ${styleValue(settings.pageBorderColor)}`
  const number = settings.showPageNumbers
    ? `@${settings.pageNumberPosition.replace(/[^a-z-]/g, '')}{content:counter(page)}`
    : ''
  return [
    `@page{size:${width}in ${height}in;margin:${margin};${number}}`,
    `html{background:${styleValue(pageColor) || '#ffffff'}}`,
    `@media screen{body{box-sizing:border-box;max-width:${width}in;margin:0 auto;padding:${margin}}}`,
    `main{${columns > 1 ? `columns:${columns};column-gap:0.5in;` : ''}${pageBorderStyle === 'none' ? '' : `border:${border};padding:0.25in`}}`,
    textRules('main'),
    'header,footer{display:flex;justify-content:space-between;color:#5b6470;font:9pt system-ui,sans-serif}hr{border:0;break-after:page}[data-type=cover-page]{min-height:85vh;break-after:page}',
    `.watermark{position:fixed;inset:0;display:grid;place-items:center;font-size:72pt;rotate:-45deg;pointer-events:none;opacity:${settings.watermarkOpacity}}`,
  ].join('\n')
}

type WrittenDocument = { name: string; html: string; language: string; settings: DocumentPageSettings }

/** A document as a page of its own, which prints on its paper. */
export function documentPage({ name, html, language, settings }: WrittenDocument): string {
  const line = (place: 'header' | 'footer') => {
    const parts = marginParts(settings, place, { title: name, language })
    const spans = parts.map((text) => `<span>${escapeMarkup(text)}</span>`).join('')
    return parts.some(Boolean) ? `<${place}>${spans}</${place}>` : ''
  }
  const watermark = settings.watermarkText && `<div class="watermark">${escapeMarkup(settings.watermarkText)}</div>`
  return `<!doctype html>
<html lang="${escapeMarkup(language)}">
<head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${escapeMarkup(name)}</title>
<style>
${pageStyles(settings)}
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
