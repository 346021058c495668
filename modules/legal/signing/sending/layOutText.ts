import { documentAsPdf } from '~/modules/documents/services/documentAsPdf'
import type { EnvelopeField, FieldType } from '~/packages/core/signing/envelopeFields'
import { usualPaper } from '~/packages/core/documents/usualPaper'
import { translations } from '~/packages/core/translations'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { lastSeenWorkspace } from '~/packages/core/workspace/lastSeenWorkspace'
import { refusal } from '~/packages/db/backendError'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import { typedTabs } from '~/shared/writing/document/alignTabs'
import {
  type DocumentPageSettings,
  marginTexts,
  normalizePageSettings,
  readSectionSettings,
  settingsOfSection,
} from '~/shared/writing/document/pageSettings'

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

/** Every page that people sign says which one it is. */
function numbered(settings: DocumentPageSettings): DocumentPageSettings {
  const [footerLeft = '', center, footerRight = ''] = marginTexts(settings, 'footer')
  const isNumbered = /\{\{page\}\}/i.test(
    [...marginTexts(settings, 'header'), ...marginTexts(settings, 'footer')].join(),
  )
  if (center || isNumbered) return settings
  return { ...settings, footerLeft, footerCenter: '{{page}} / {{pages}}', footerRight }
}

/** The text as its document has it, with room for the fields. */
function textWithPlaces(html: string, fields: EnvelopeField[], settings: DocumentPageSettings): string {
  const { body } = new DOMParser().parseFromString(cleanHtml(html), 'text/html')
  typedTabs(body)
  const sections = Array.from(body.querySelectorAll<HTMLElement>(':scope > section:not([data-type])'))
  for (const section of sections) {
    const own = readSectionSettings(section)
    if (!own.footerText) continue
    const { footerLeft, footerCenter, footerRight } = numbered(settingsOfSection(settings, own))
    section.dataset.footerText = [footerLeft, footerCenter, footerRight].join('\t')
  }
  // Pages of the web, and whoever writes in the text, have lines where documents have paragraphs.
  const blocks = 'div, p, h1, h2, h3, h4, ul, ol, table, pre, blockquote'
  const lines = sections.length > 0 ? [] : body.querySelectorAll<HTMLElement>('div, p, h1, h2, h3, h4')
  for (const line of lines) {
    const sided = line.closest<HTMLElement>('[style*="text-align"]')
    if (sided) line.style.textAlign = sided.style.textAlign
    if (line.localName !== 'div' || line.querySelector(blocks)) continue
    const paragraph = document.createElement('p')
    paragraph.style.textAlign = line.style.textAlign
    paragraph.append(...line.childNodes)
    line.replaceWith(paragraph)
  }
  // What was put behind a document, or between its notes, stands at the end of its text.
  sections.at(-1)?.append(...body.querySelectorAll(':scope > :not(section), [data-type="notes"] > [data-field]'))
  for (const { id, type } of fields) {
    const mark = body.querySelector<HTMLElement>(`[data-field="${CSS.escape(id)}"]`)
    const [wide, high] = fieldSizes[type]
    // A signature and its day, side by side, would read as one word.
    const isBesideOther = mark?.nextSibling instanceof Element && mark.nextSibling.matches('[data-field]')
    const apart = `margin: 0.5mm; margin-inline-end: ${isBesideOther ? 4 : 0.5}mm`
    const look = `display: inline-block; width: ${wide}mm; max-width: 100%; height: ${high}mm; ${apart}; vertical-align: -1mm`
    if (mark) mark.style.cssText = look
  }
  return body.innerHTML
}

/**
 * Lays the text of an agreement out as the editor of documents does, on the paper that it was written for, else on that of the
 * workspace. The fields within it get their boxes on the pages.
 */
export async function layOutText(title: string, html: string, fields: EnvelopeField[], stored?: unknown) {
  const size = usualPaper(countryOfWorkspace(lastSeenWorkspace()))
  const settings = normalizePageSettings(stored ?? { size })
  const text = textWithPlaces(html, fields, settings)
  const { file, missing, places } = await documentAsPdf(title, text, numbered(settings))
  if (missing > 0) {
    throw refusal(
      translations.t('esignature:missingPictures', {
        defaultValue_one: '{{count}} picture in the text could not be loaded. Try again, or send the text without it.',
        defaultValue_other:
          '{{count}} pictures in the text could not be loaded. Try again, or send the text without them.',
        count: missing,
      }),
    )
  }
  const placed = fields.map((field) =>
    field.placementMode === 'inline' ? { ...field, page: undefined, ...places.get(field.id) } : field,
  )
  return { file: new Uint8Array(await file.arrayBuffer()), fields: placed }
}
