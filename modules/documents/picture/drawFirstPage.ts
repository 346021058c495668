import { pageGeometry } from '~/modules/documents/pages/pageGeometry'
import type { DocumentPageSettings } from '~/modules/documents/services/pageSettings'
import { textRules } from '~/modules/documents/services/textStyles'
import { captureHtmlThumbnail } from '~/shared/drawing/media/captureThumbnail'

/** The first page of a document, small, of a text that fills it at least. */
export function drawFirstPage(text: string, settings: DocumentPageSettings): Promise<string | null> {
  const { width, height, top, left, right } = pageGeometry(settings)
  const page = `.page { box-sizing: border-box; overflow: hidden; height: ${height}px; padding: ${top}px ${right}px 0 ${left}px }`
  const html = `<div class="page"><div class="text">${text}</div></div>`
  return captureHtmlThumbnail(html, `${page} ${textRules('.text')}`, { containerWidth: width })
}
