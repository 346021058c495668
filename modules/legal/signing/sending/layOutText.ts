import { inSlices } from '~/shared/drawing/svg/inSlices'
import { drawEquation, loadTypesetter } from '~/shared/writing/document/equations'
import { pageGeometry } from '~/shared/writing/document/pageGeometry'
import {
  type DocumentPageSettings,
  marginTexts,
  normalizePageSettings,
  readSectionSettings,
  settingsOfSection,
} from '~/shared/writing/document/pageSettings'
import { paintCovers } from '~/modules/documents/services/paintCovers'
import { paintPaper } from '~/modules/documents/services/paintPaper'
import { openBackstage, setUpright } from '~/modules/exchange/services/pdf/backstage'
import type { Painted } from '~/modules/exchange/services/pdf/painted'
import { paintMarkup } from '~/modules/exchange/services/pdf/paintMarkup'
import { pageStarts, type Stretch } from '~/modules/exchange/services/pdf/pageStarts'
import { partColumn } from '~/modules/exchange/services/pdf/partColumn'
import { writePdf } from '~/modules/exchange/services/pdf/writePdf'
import { loadPictures } from '~/modules/exchange/services/writing/pictures'
import { agreementStyles, agreementText } from '~/modules/legal/services/signing/agreementText'
import { documentFonts, fontImport } from '~/packages/core/documents/webFonts'
import { usualPaper } from '~/packages/core/documents/usualPaper'
import type { EnvelopeField, FieldBox, FieldType } from '~/packages/core/signing/envelopeFields'
import { translations } from '~/packages/core/translations'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { lastSeenWorkspace } from '~/packages/core/workspace/lastSeenWorkspace'
import { refusal } from '~/packages/db/backendError'

/** Millimetres on paper. */
const fieldSizes: Record<FieldType, [width: number, height: number]> = {
  signature: [60, 15],
  initials: [24, 12],
  name: [55, 7],
  email: [60, 7],
  date: [32, 7],
  text: [55, 7],
  checkbox: [5, 5],
  attachment: [45, 7],
}

/** The paper that a text was written for, else that of the workspace. Every page says which one it is. */
function paperFor(text: HTMLElement, stored: unknown): DocumentPageSettings {
  const begins = text.querySelector<HTMLElement>(':scope > section')
  const size = usualPaper(countryOfWorkspace(lastSeenWorkspace()))
  const settings = settingsOfSection(
    normalizePageSettings(stored ?? { size }),
    begins ? readSectionSettings(begins) : {},
  )
  const [footerLeft = '', center, footerRight = ''] = marginTexts(settings, 'footer')
  const isNumbered = /\{\{page\}\}/i.test(
    [...marginTexts(settings, 'header'), ...marginTexts(settings, 'footer')].join(),
  )
  if (center || isNumbered) return settings
  return { ...settings, footerLeft, footerCenter: '{{page}} / {{pages}}', footerRight }
}

/** Puts a text where the browser lays it out as on paper, with room for its fields. */
async function setText(stage: HTMLElement, html: string, fields: EnvelopeField[], stored: unknown) {
  const styles = document.createElement('style')
  styles.textContent = `${fontImport(documentFonts)}\n${agreementStyles}`
  const text = document.createElement('article')
  text.className = 'agreement-text'
  text.innerHTML = agreementText(html)
  const settings = paperFor(text, stored)
  const page = pageGeometry(settings)
  text.style.width = `${page.width - page.left - page.right}px`
  for (const { id, type } of fields) {
    const mark = text.querySelector<HTMLElement>(`[data-field="${CSS.escape(id)}"]`)
    const [wide, high] = fieldSizes[type]
    // A signature and its day, side by side, would read as one word.
    const isBesideOther = mark?.nextSibling instanceof Element && mark.nextSibling.matches('[data-field]')
    const apart = `margin: 0.5mm; margin-inline-end: ${isBesideOther ? 4 : 0.5}mm`
    const look = `display: inline-block; width: ${wide}mm; max-width: 100%; height: ${high}mm; ${apart}; vertical-align: -1mm`
    if (mark) mark.style.cssText = look
  }
  const equations = text.querySelectorAll<HTMLElement>('[data-latex]')
  if (equations.length > 0) await loadTypesetter()
  for (const equation of equations) drawEquation(equation)
  setUpright(text)
  const { top, right, bottom, left, contentAreaHeight } = page
  for (const [side, length] of Object.entries({ top, right, bottom, left, height: contentAreaHeight }))
    text.style.setProperty(`--page-${side}`, `${length}px`)
  await paintCovers(text, page)
  stage.append(styles, text)
  return { text, settings, page }
}

/** Space below the last line of a page is not missed. */
const spare = 11

/** What stays on one page, as in the editor of documents: paragraphs, items, rows, pictures, and headings with what follows. */
function wholeOf(text: HTMLElement, painted: Painted[], placeOf: (element: Element) => Stretch): Stretch[] {
  // Letters reach a little beyond their line.
  const lines = painted
    .filter(({ kind }) => kind === 'text' || kind === 'picture')
    .map(({ y, height: high }) => ({ top: y + high * 0.15, bottom: y + high * 0.85 }))
  const parts = Array.from(text.querySelectorAll('[data-field], [data-latex]'), placeOf)
  const blocks = Array.from(text.querySelectorAll('p, pre, tr, li:not(:has(li))'), (block) => {
    const { top, bottom } = placeOf(block)
    return { top, bottom: bottom - spare }
  })
  const headings = Array.from(text.querySelectorAll('h1, h2, h3, h4')).flatMap((heading) => {
    const { top, bottom } = placeOf(heading)
    const next = heading.nextElementSibling
    if (!next) return [{ top, bottom }]
    // Of a long list or table the beginning is enough.
    const first = next.querySelector('li, tr') ?? next
    return [
      { top, bottom: bottom + 40 },
      { top, bottom: placeOf(first).bottom - spare },
    ]
  })
  return [...lines, ...parts, ...blocks, ...headings]
}

/** Lays the text of an agreement out on the paper that it was written for. The fields within it get their boxes on the pages. */
export async function layOutText(title: string, html: string, fields: EnvelopeField[], stored?: unknown) {
  const stage = await openBackstage()
  try {
    const { text, settings, page } = await setText(stage, html, fields, stored)
    const { width, height, left, top } = page
    const images = Array.from(text.querySelectorAll('img'))
    const { pictures, missing } = await loadPictures(images)
    if (missing > 0) {
      throw refusal(
        translations.t('esignature:missingPictures', {
          defaultValue_one:
            '{{count}} picture in the text could not be loaded. Try again, or send the text without it.',
          defaultValue_other:
            '{{count}} pictures in the text could not be loaded. Try again, or send the text without them.',
          count: missing,
        }),
      )
    }
    await Promise.all(images.map((image) => image.decode().catch(() => undefined)))
    // Words are as wide as they will stay only in their own typefaces.
    text.getBoundingClientRect()
    await document.fonts.ready
    const origin = text.getBoundingClientRect()
    const placeOf = (element: Element): Stretch => {
      const { top, bottom } = element.getBoundingClientRect()
      return { top: top - origin.top, bottom: bottom - origin.top }
    }
    const painted = await inSlices(paintMarkup(text, { x: origin.left, y: origin.top }))
    const whole = wholeOf(text, painted, placeOf)
    const starts = pageStarts(whole, {
      // What is only empty paper needs no page.
      length: whole.reduce((end, { bottom }) => Math.max(end, bottom), 0),
      room: page.contentAreaHeight,
      wanted: Array.from(
        text.querySelectorAll('hr, section + section:not([data-type]), [data-type="cover-page"] + *'),
        (place) => placeOf(place).top,
      ),
    })
    const boxOf = (mark: Element): FieldBox => {
      const box = mark.getBoundingClientRect()
      const place = box.top - origin.top
      const index = starts.findLastIndex((start) => start <= place + 1)
      return {
        page: index,
        x: (box.left - origin.left + left) / width,
        y: (place - (starts[index] ?? 0) + top) / height,
        width: box.width / width,
        height: box.height / height,
      }
    }
    const placed = fields.map((field) => {
      const mark = text.querySelector(`[data-field="${CSS.escape(field.id)}"]`)
      return mark ? { ...field, ...boxOf(mark) } : field
    })
    const texts = partColumn(painted, starts, { left, top })
    async function* pages() {
      let index = 0
      for await (const paper of paintPaper(settings, texts.length, title)) {
        yield { ...paper, text: texts[index] ?? [] }
        index += 1
      }
    }
    const file = await writePdf({ title, language: document.documentElement.lang, pages: pages(), pictures })
    return { file: new Uint8Array(await file.arrayBuffer()), fields: placed }
  } finally {
    stage.remove()
  }
}
