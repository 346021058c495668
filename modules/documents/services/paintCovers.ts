import { captureHtmlThumbnail } from '~/shared/drawing/media/captureThumbnail'
import { coverRules } from '~/shared/writing/document/coverStyles'

/** Twice as large as on the screen, so that its edges are smooth on paper. */
const sharpness = 2

/** A sheet with its margins, in pixels. */
type Paper = Record<'width' | 'height' | 'top' | 'right' | 'bottom' | 'left' | 'contentAreaHeight', number>

/** The art of covers is drawn by the browser. Files take it as a picture, which lies behind the words. */
export async function paintCovers(copy: HTMLElement, page: Paper): Promise<void> {
  const [width, height] = [page.width * sharpness, page.height * sharpness]
  const [top, right, bottom, left] = [page.top, page.right, page.bottom, page.left].map((side) => side * sharpness)
  const room = `--page-top:${top}px;--page-right:${right}px;--page-bottom:${bottom}px;--page-left:${left}px;--page-height:${page.contentAreaHeight * sharpness}px`
  const sheet = `.sheet{position:relative;isolation:isolate;overflow:hidden;box-sizing:border-box;height:${height}px;padding:${top}px ${right}px 0 ${left}px;${room}}`
  for (const cover of copy.querySelectorAll<HTMLElement>('[data-type="cover-page"]')) {
    const alone = cover.cloneNode(false) as HTMLElement
    const html = `<div class="sheet">${alone.outerHTML}</div>`
    const options = { containerWidth: width, maxWidth: width, quality: 0.92 }
    // oxlint-disable-next-line no-await-in-loop -- a document has one, as a rule
    const art = await captureHtmlThumbnail(html, `${sheet}${coverRules('.sheet')}`, options)
    if (!art) continue
    const holder = document.createElement('span')
    holder.dataset.wrap = 'behind'
    const place = {
      top: `${-page.top}px`,
      left: `${-page.left}px`,
      width: `${page.width}px`,
      height: `${page.height}px`,
    }
    Object.assign(holder.style, { position: 'absolute', ...place })
    const image = document.createElement('img')
    image.src = art
    Object.assign(image.style, { width: '100%', height: '100%', maxWidth: 'none', border: '0' })
    holder.append(image)
    cover.prepend(holder)
  }
}
