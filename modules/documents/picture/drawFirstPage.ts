import { pageGeometry } from '~/modules/documents/pages/pageGeometry'
import {
  type DocumentPageSettings,
  type MarginPlace,
  marginTexts,
  pageFields,
  pageFieldValues,
} from '~/shared/writing/document/pageSettings'
import { markerOf } from '~/shared/writing/document/listFormats'
import { withSides } from '~/shared/writing/document/blockSides'
import { itemLabels } from '~/shared/writing/document/listLabels'
import { listGap, textRules } from '~/shared/writing/document/textStyles'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { translations } from '~/packages/core/translations'
import { captureHtmlThumbnail } from '~/shared/drawing/media/captureThumbnail'
import { fontRulesFor } from '~/shared/fonts/pictureFonts'
import { renderApproximatePage } from './approximatePage'

export type FirstPage = {
  /** What stands on it, as markup. */
  text: string
  settings: DocumentPageSettings
  /** Of the document: headers may show it, and how many pages there are. */
  title: string
  pages: number
}

/** What the header or footer of the first page says. */
function marginOf({ settings, title, pages }: FirstPage, place: MarginPlace): string[] {
  const values = pageFieldValues({ title, page: 1, pages, language: translations.language })
  return marginTexts(settings, place, 1).map((text) =>
    text.replaceAll(pageFields, (_, field: string) => values[field.toLowerCase()] ?? ''),
  )
}

/** All that changes the picture: as long as it is the same, so is the picture. */
export const lookOfPage = (page: FirstPage): string => {
  const { text, settings } = page
  return JSON.stringify([text, settings, marginOf(page, 'header'), marginOf(page, 'footer')])
}

function styles(settings: DocumentPageSettings): string {
  const { width, height, top, bottom, left, right } = pageGeometry(settings)
  const { pageColor, watermarkOpacity, pageBorderStyle, pageBorderWidth, pageBorderColor } = settings
  const safe = (value: string) => value.replaceAll(/[;{}<>]/g, '')
  return `
${textRules('.text')}
${markerOf('.text li')} { display: none }
.mark { display: inline-block; box-sizing: border-box; min-width: var(--list-gap, ${listGap}px);
  margin-inline-start: calc(-1 * var(--list-gap, ${listGap}px)); padding: 0 4px; white-space: pre }
.page { position: relative; box-sizing: border-box; overflow: hidden; width: ${width}px; height: ${height}px;
  padding: ${top}px ${right}px 0 ${left}px; background: ${safe(pageColor || '#ffffff')} }
.page > .text { position: relative; overflow: hidden; height: ${height - top - bottom}px }
.edge { position: absolute; inset: 24px; border: ${pageBorderWidth}px ${safe(pageBorderStyle)} ${safe(pageBorderColor)} }
.watermark { position: absolute; inset: 0; display: flex; align-items: center; justify-content: center; rotate: -45deg;
  color: #121a2b; font: 600 96px/1 system-ui, sans-serif; text-align: center; opacity: ${watermarkOpacity} }
.line { position: absolute; left: ${left}px; right: ${right}px; display: flex; justify-content: space-between; gap: 8px;
  color: #535a6a; font: 12px/16px system-ui, sans-serif }
.line > span { flex: 1 }
.line > :nth-child(2) { text-align: center }
.line > :nth-child(3) { text-align: right }
.header { top: ${top / 2 - 8}px }
.footer { bottom: ${bottom / 2 - 8}px }`
}

/** Lists with their signs and numbers as text: pictures of pages do not count. */
function withMarks(body: HTMLElement): string {
  for (const list of body.querySelectorAll<HTMLElement>('ul:not([data-type]), ol')) {
    for (const [item, label] of itemLabels(list)) {
      const mark = document.createElement('span')
      mark.className = 'mark'
      mark.textContent = label
      const line = item.querySelector('p, h1, h2, h3, h4') ?? item
      line.prepend(mark)
    }
  }
  return body.innerHTML
}

/** The first page of a document, small, with all that stands on it. Nothing of an empty text. */
export async function drawFirstPage(page: FirstPage): Promise<string | null> {
  const { text, settings } = page
  const { body } = new DOMParser().parseFromString(text, 'text/html')
  if (!body.textContent?.trim() && !body.querySelector('img, table, hr, [data-type], svg')) return null
  const line = (place: MarginPlace) => {
    const texts = marginOf(page, place)
    const spans = texts.map((words) => `<span>${escapeMarkup(words)}</span>`).join('')
    return texts.some(Boolean) ? `<div class="line ${place}">${spans}</div>` : ''
  }
  const html = [
    '<div class="page">',
    settings.pageBorderStyle !== 'none' && '<div class="edge"></div>',
    settings.watermarkText && `<div class="watermark">${escapeMarkup(settings.watermarkText)}</div>`,
    line('header'),
    line('footer'),
    `<div class="text">${withSides(withMarks(body))}</div></div>`,
  ]
  const { width } = pageGeometry(settings)
  const drawn = await captureHtmlThumbnail(html.filter(Boolean).join(''), styles(settings), {
    containerWidth: width,
    fontRules: await fontRulesFor(text),
  })
  if (drawn) return drawn
  console.warn('[doc-thumbnail] falling back to the approximate canvas renderer')
  return renderApproximatePage(text, settings, (place) => marginOf(page, place))
}
