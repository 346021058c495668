import { inSlices } from '~/shared/drawing/svg/inSlices'
import { drawEquation, loadTypesetter } from '~/shared/writing/document/equations'
import { paintCovers } from '~/modules/documents/services/paintCovers'
import { openBackstage, setUpright } from '~/modules/exchange/services/pdf/backstage'
import type { Painted, PaintedPage } from '~/modules/exchange/services/pdf/painted'
import { paintMarkup } from '~/modules/exchange/services/pdf/paintMarkup'
import { pageStarts, type Stretch } from '~/modules/exchange/services/pdf/pageStarts'
import { partColumn } from '~/modules/exchange/services/pdf/partColumn'
import { writePdf } from '~/modules/exchange/services/pdf/writePdf'
import { loadPictures } from '~/modules/exchange/services/writing/pictures'
import { agreementStyles, agreementText } from '~/modules/legal/services/signing/agreementText'
import { documentFonts, fontImport } from '~/packages/core/documents/webFonts'
import { sheetsInPixels, usualPaper } from '~/packages/core/documents/usualPaper'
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

const margin = 94
/** The paper of the workspace. */
const sheet = () => sheetsInPixels[usualPaper(countryOfWorkspace(lastSeenWorkspace()))]

/** Puts a text where the browser lays it out as on paper, with room for its fields. */
async function setText(stage: HTMLElement, html: string, fields: EnvelopeField[]): Promise<HTMLElement> {
  const [width, height] = sheet()
  const styles = document.createElement('style')
  styles.textContent = `${fontImport(documentFonts)}\n${agreementStyles}`
  const text = document.createElement('article')
  text.className = 'agreement-text'
  text.style.width = `${width - 2 * margin}px`
  text.innerHTML = agreementText(html)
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
  const room = height - 2 * margin
  const sides = { top: margin, right: margin, bottom: margin, left: margin }
  for (const [side, length] of Object.entries({ ...sides, height: room }))
    text.style.setProperty(`--page-${side}`, `${length}px`)
  await paintCovers(text, { width, height, ...sides, contentAreaHeight: room })
  stage.append(styles, text)
  return text
}

/** What stays on one page: lines, pictures, rows, fields, equations, and headings with the beginning of what follows. */
function wholeOf(text: HTMLElement, painted: Painted[], placeOf: (element: Element) => Stretch): Stretch[] {
  // Letters reach a little beyond their line.
  const lines = painted
    .filter(({ kind }) => kind === 'text' || kind === 'picture')
    .map(({ y, height: high }) => ({ top: y + high * 0.15, bottom: y + high * 0.85 }))
  const parts = Array.from(text.querySelectorAll('tr, [data-field], [data-latex]'), placeOf)
  const headings = Array.from(text.querySelectorAll('h1, h2, h3, h4'), (heading) => {
    const { top, bottom } = placeOf(heading)
    return { top, bottom: bottom + (heading.nextElementSibling ? 40 : 0) }
  })
  return [...lines, ...parts, ...headings]
}

/** The pages, each with its number. */
function partPages(painted: Painted[], starts: number[]): PaintedPage[] {
  const [width, height] = sheet()
  const texts = partColumn(painted, starts, { left: margin, top: margin })
  const look = { family: "'Golos Text'", weight: 400, isItalic: false, size: 11 }
  return texts.map((text, index) => {
    const number = { text: `${index + 1} / ${texts.length}`, x: width / 2 - 12, y: height - 50, baseline: height - 40 }
    const plain = { width: 0, height: 11, color: { r: 0.45, g: 0.47, b: 0.5 }, isUnderlined: false, isStruck: false }
    return { width, height, ground: [{ kind: 'text', ...number, ...plain, look }], text }
  })
}

/** Lays the text of an agreement out on paper. The fields within it get their boxes on the pages. */
export async function layOutText(title: string, html: string, fields: EnvelopeField[]) {
  const [width, height] = sheet()
  const stage = await openBackstage()
  try {
    const text = await setText(stage, html, fields)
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
      room: height - 2 * margin,
      wanted: Array.from(
        text.querySelectorAll('hr, section + section:not([data-type]), [data-type="cover-page"] + *'),
        (place) => placeOf(place).top,
      ),
    })
    const boxOf = (mark: Element): FieldBox => {
      const box = mark.getBoundingClientRect()
      const top = box.top - origin.top
      const page = starts.findLastIndex((start) => start <= top + 1)
      return {
        page,
        x: (box.left - origin.left + margin) / width,
        y: (top - (starts[page] ?? 0) + margin) / height,
        width: box.width / width,
        height: box.height / height,
      }
    }
    const placed = fields.map((field) => {
      const mark = text.querySelector(`[data-field="${CSS.escape(field.id)}"]`)
      return mark ? { ...field, ...boxOf(mark) } : field
    })
    async function* pages() {
      yield* partPages(painted, starts)
    }
    const file = await writePdf({ title, language: document.documentElement.lang, pages: pages(), pictures })
    return { file: new Uint8Array(await file.arrayBuffer()), fields: placed }
  } finally {
    stage.remove()
  }
}
