import { loadPictures } from '~/modules/exchange/services/writing/pictures'
import { documentFonts, fontImport } from '~/packages/core/documents/webFonts'
import { sheetsInPixels } from '~/packages/core/documents/usualPaper'
import { directionOf } from '~/packages/core/languages/directionOf'
import { cleanDocument } from '~/shared/documents/cleanDocument'
import { paperOfPage } from '~/shared/documents/documentPage'
import { scaleToFit } from '~/shared/documents/fitPages'
import { inSlices } from '~/shared/drawing/svg/inSlices'
import { openBackstage } from './backstage'
import type { PaintedPage } from './painted'
import { paintMarkup } from './paintMarkup'
import { pageStarts, type Stretch } from './pageStarts'
import { partColumn } from './partColumn'
import { parsePdfColor } from './pdfColors'
import { writePdf } from './writePdf'

const margin = 40
/** A paper waits so long for the rules of its typefaces, in milliseconds. */
const patience = 3000
/** Room below the last line. */
const below = 8

/** What a file cannot draw by itself is said in plain colours and letters. */
function plainLooks(paper: HTMLElement, language: string): void {
  for (const element of paper.querySelectorAll<HTMLElement>('*')) {
    const { backgroundImage, backgroundColor, textTransform, position } = getComputedStyle(element)
    // Rings and the like, which lie behind the words.
    if (position === 'absolute' && !element.hasChildNodes()) {
      element.remove()
      continue
    }
    const [first] = /(?:rgba?\([^)]+\)|#[\da-f]{3,8})/i.exec(backgroundImage) ?? []
    if (first && /^rgba\(0, 0, 0, 0\)|transparent$/.test(backgroundColor)) element.style.backgroundColor = first
    if (textTransform !== 'uppercase') continue
    // Only whole words could be spaced out.
    element.style.letterSpacing = 'normal'
    element.style.wordSpacing = '.1em'
    for (const node of element.childNodes)
      if (node instanceof Text)
        node.data = node.data.toLocaleUpperCase(element.closest<HTMLElement>('[lang]')?.lang ?? language)
  }
}

/** How far down its words and pictures reach. */
function endOf(paper: HTMLElement): number {
  const { top } = paper.getBoundingClientRect()
  const isSeen = (node: Node) => node instanceof Text && node.data.trim() !== ''
  const shown = Array.from(paper.querySelectorAll('*')).filter(
    (element) => element.localName === 'img' || Array.from(element.childNodes).some(isSeen),
  )
  return Math.max(0, ...shown.map((element) => element.getBoundingClientRect().bottom - top))
}

/** A drawn document, as `drawPrintablePage` gives it, as a file with pages. It looks as on the screen, in plain colours. */
export async function paperAsPdf(page: string, title: string): Promise<Blob> {
  const [width, height] = sheetsInPixels[paperOfPage(page)]
  const stage = await openBackstage()
  try {
    const { language, head, body } = cleanDocument(page)
    const fonts = document.createElement('style')
    fonts.textContent = fontImport(documentFonts)
    const host = document.createElement('div')
    host.lang = language
    host.style.cssText = `all:initial;display:block;width:${width}px;direction:${directionOf(language)}`
    // Its style sheets hold for it alone, and those of the application not for it.
    const paper = document.createElement('body')
    paper.append(...body.childNodes)
    const root = host.attachShadow({ mode: 'open' })
    root.innerHTML = head.replaceAll(':root', ':host')
    root.append(paper)
    const rules = new Promise((resolve) => {
      for (const event of ['load', 'error']) fonts.addEventListener(event, resolve, { once: true })
      setTimeout(resolve, patience)
    })
    stage.append(fonts, host)
    const images = Array.from(paper.querySelectorAll('img'))
    const { pictures } = await loadPictures(images)
    // A logo that is gone leaves no gap.
    for (const image of images) if (!pictures.has(image.getAttribute('src') ?? '')) image.remove()
    await Promise.all(images.map((image) => image.decode().catch(() => undefined)))
    // Before these are here the page knows of no typeface that it could wait for.
    await rules
    paper.getBoundingClientRect()
    await document.fonts.ready
    plainLooks(paper, language)
    const sheet = paper.querySelector<HTMLElement>('.zorvex-doc')
    if (sheet) sheet.style.maxWidth = 'none'
    // A sheet has a margin of its own at its head, and its colours reach the edge.
    const above = sheet ? margin : 0
    // Nobody wants a second page for the footer alone.
    const scale = scaleToFit(endOf(paper) + below - above, height - 2 * margin)
    host.style.width = `${width / scale}px`
    const { left, top } = paper.getBoundingClientRect()
    const origin = { x: left, y: top + above }
    const painted = await inSlices(paintMarkup(paper, origin))
    const placeOf = (element: Element): Stretch => {
      const place = element.getBoundingClientRect()
      return { top: place.top - origin.y, bottom: place.bottom - origin.y }
    }
    const whole = Array.from(paper.querySelectorAll('*'))
      .filter((element) => getComputedStyle(element).breakInside === 'avoid')
      .map(placeOf)
    const lines = painted
      .filter(({ kind }) => kind === 'text' || kind === 'picture')
      .map(({ y, height: high }) => ({ top: y + high * 0.15, bottom: y + high * 0.85 }))
    // What is only empty paper needs no page.
    const length = Math.max(...lines.map(({ bottom }) => bottom), 0) + below
    const size = { width: width / scale, height: height / scale }
    // A table that goes on says again what stands in its columns.
    const heads = Array.from(paper.querySelectorAll('table:has(> tbody) > thead'), (head) => ({
      ...placeOf(head),
      end: placeOf(head.parentElement ?? head).bottom,
    }))
    const headAt = (start: number) => heads.find(({ bottom, end }) => bottom <= start + 1 && start + 1 < end)
    const roomOfHead = (start: number) => {
      const { top: from = 0, bottom = 0 } = headAt(start) ?? {}
      return bottom - from
    }
    const starts = pageStarts([...whole, ...lines], {
      length,
      room: size.height - 2 * margin,
      wanted: [],
      above: roomOfHead,
    })
    const texts = partColumn(painted, starts, { left: 0, top: margin, above: roomOfHead })
    for (const [page, start] of starts.entries()) {
      const head = headAt(start)
      const again = painted.filter(({ y, height: high }) => head && y >= head.top - 1 && y + high <= head.bottom + 1)
      if (head) texts[page]?.unshift(...(partColumn(again, [head.top], { left: 0, top: margin })[0] ?? []))
    }
    const color = sheet ? parsePdfColor(getComputedStyle(sheet).backgroundColor) : undefined
    async function* pages(): AsyncGenerator<PaintedPage> {
      for (const text of texts) {
        yield { ...size, scale, ground: color ? [{ kind: 'fill', x: 0, y: 0, ...size, color }] : [], text }
      }
    }
    return await writePdf({ title, language, pages: pages(), pictures })
  } finally {
    stage.remove()
  }
}
