import { isChunkLoadError } from '~/packages/core/boot/isChunkLoadError'
import { decodeText } from '~/packages/core/files/decodeText'
import type { PDFPageProxy } from 'pdfjs-dist'
import type { WordText } from '~/modules/exchange/services/word/readWord'
import { mustBeSettled } from '~/modules/legal/signing/startEnvelope'
import { openPdf } from '~/modules/legal/signing/sending/renderPdfPages'
import type { ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import type { EnvelopeField, FieldType } from '~/packages/core/signing/envelopeFields'
import { translations } from '~/packages/core/translations'
import { refusal } from '~/packages/db/backendError'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { cleanHtml } from '~/shared/markup/cleanMarkup'

/** A text goes on being written; pages stay as they are. */
export type AgreementFormat = 'text' | 'pages'

/** What came of a file: a text with marks for its fields, or pages with fields on them. */
export type ReadAgreement = {
  fields: EnvelopeField[]
  signers: ClientSigner[]
  /** What did not come along of a Word file. */
  missing?: WordText['missing']
} & ({ html: string; pdf?: undefined } | { pdf: Blob; html?: undefined })

export const agreementFiles = '.pdf,.docx,.html,.htm,application/pdf,text/html'

const endingOf = ({ name, type }: File): string => {
  const ending = /\.(pdf|docx|html?)$/i.exec(name)?.[1]?.toLowerCase()
  return ending ?? (type === 'application/pdf' ? 'pdf' : type === 'text/html' ? 'html' : '')
}

/** In which forms a file can come in, the usual one first. */
export const formatsOf = (file: File): AgreementFormat[] =>
  ({ pdf: ['pages' as const], docx: ['text' as const, 'pages' as const] })[endingOf(file)] ?? ['text']

const signer = (name: string, order: number): ClientSigner => ({ id: crypto.randomUUID(), name, email: '', order })
const newField = (type: FieldType, signerId: string, label = ''): EnvelopeField => ({
  id: crypto.randomUUID(),
  type,
  signerId,
  required: type !== 'checkbox',
  value: '',
  label,
  placementMode: 'inline',
})

type Widget = { subtype?: string; fieldType?: string; fieldName?: string; rect?: number[]; checkBox?: boolean }

/** How forms name what they ask for, in the languages of our users. "Firma" is a company in others than Spanish and Italian. */
const fieldNames: [FieldType, RegExp][] = [
  [
    'date',
    /date|dato|datum|dátum|fecha|(?<!\p{L})data(?!\p{L})|päivä|дата|датум|ημερομην|tarih|tanggal|tarikh|ngày|日付|日期|날짜|วันที่|תאריך|تاريخ|दिनांक|তারিখ/iu,
  ],
  [
    'signature',
    /signature|signatur|sign$|underskrift|unterschrift|namnteckning|handtekening|firma d|assinatura|allekirjoit|podpis|potpis|подпис|потпис|υπογραφ|imza|tanda.?tangan|chữ ký|署名|签名|簽名|서명|ลายเซ็น|חתימה|توقيع|हस्ताक्षर|স্বাক্ষর/iu,
  ],
  ['initials', /initial|inicia[li]|inizial|paraph|paraaf/iu],
  ['email', /e-?mail|e-?post|correo|courriel|correu|sähköposti|почт|メール|邮箱|이메일|אימייל|بريد/iu],
  [
    'name',
    /(?<!\p{L})(?:full[ _]?)?(?:name|navn|namn|naam|nom|nome|nombre|nimi|имя|фио)$|氏名|姓名|이름|성명|שם מלא|الاسم/iu,
  ],
]

/** What a form field of a file asks for, by its kind and its name. */
function fieldTypeOf({ fieldType, fieldName = '', checkBox }: Widget): FieldType | undefined {
  if (fieldType === 'Sig') return 'signature'
  if (fieldType === 'Btn') return checkBox ? 'checkbox' : undefined
  const known = fieldNames.find(([, words]) => words.test(fieldName.normalize('NFC')))
  return known?.[0] ?? 'text'
}

async function fieldsOfPage(page: PDFPageProxy, index: number, signerId: string): Promise<EnvelopeField[]> {
  const viewport = page.getViewport({ scale: 1 })
  const widgets = (await page.getAnnotations()) as Widget[]
  return widgets.flatMap((widget) => {
    const type = widget.subtype === 'Widget' && widget.rect ? fieldTypeOf(widget) : undefined
    if (!type) return []
    const [left = 0, bottom = 0, right = 0, top = 0] = widget.rect!
    const [x1 = 0, y1 = 0] = viewport.convertToViewportPoint(left, bottom) as number[]
    const [x2 = 0, y2 = 0] = viewport.convertToViewportPoint(right, top) as number[]
    const box = {
      x: Math.min(x1, x2) / viewport.width,
      y: Math.min(y1, y2) / viewport.height,
      width: Math.abs(x2 - x1) / viewport.width,
      height: Math.abs(y2 - y1) / viewport.height,
    }
    const label = widget.fieldName?.replace(/[_.[\]]+/g, ' ').trim()
    return [{ ...newField(type, signerId, label), placementMode: 'overlay' as const, page: index, ...box }]
  })
}

/** A file as it is, with its own form fields as fields to fill in. */
async function readPdf(pdf: Blob): Promise<ReadAgreement> {
  const t = translations.t
  const opened = await openPdf(await pdf.arrayBuffer()).catch((error: unknown) => {
    if (isChunkLoadError(error)) throw error
    throw refusal(t('esignature:unreadable', 'This PDF file is damaged, or needs a password'))
  })
  try {
    const person = signer(t('esignature:theSigner', 'Signer'), 1)
    const pages = await Promise.all(
      Array.from({ length: opened.numPages }, async (_, index) =>
        fieldsOfPage(await opened.getPage(index + 1), index, person.id),
      ),
    )
    return { pdf: new Blob([pdf], { type: 'application/pdf' }), fields: pages.flat(), signers: [person] }
  } finally {
    void opened.loadingTask.destroy()
  }
}

/** More would make every envelope slow that begins with it. */
const mostPictures = 3_000_000

async function readWord(file: File, format: AgreementFormat): Promise<ReadAgreement> {
  const [{ readWordFile }, { wordProblemText }] = await Promise.all([
    import('~/modules/exchange/services/word/readWord'),
    import('~/modules/exchange/services/word/wordProblems'),
  ])
  const text = await readWordFile(file)
  if (typeof text === 'string') throw refusal(wordProblemText(text))
  mustBeSettled(text.html)
  const weight = [...text.pictures.values()].reduce((sum, { size }) => sum + size, 0)
  if (format === 'pages' || weight > mostPictures) {
    const { wordAsPdf } = await import('~/modules/exchange/services/word/wordAsPdf')
    return { ...(await readPdf(await wordAsPdf(text, file.name.replace(/\.docx$/i, '')))), missing: text.missing }
  }
  let { html } = text
  for (const [address, picture] of text.pictures) {
    // oxlint-disable-next-line no-await-in-loop -- few and small
    html = html.replaceAll(address, await dataUrlOf(picture))
  }
  return { ...readMarkup(html), missing: text.missing }
}

/** What stands for a customer in a paper that is drawn to be signed, and the field that takes its place. */
export const customerMarks: Record<string, FieldType> = { '⟦name⟧': 'name', '⟦email⟧': 'email', '⟦company⟧': 'text' }

/** A text, safe to be shown. The lines on which one signs by hand become fields, and so do the marks for a customer. */
function readMarkup(markup: string): ReadAgreement {
  const t = translations.t
  const { body } = new DOMParser().parseFromString(markup, 'text/html')
  const people = [signer(t('esignature:theSigner', 'Signer'), 1)]
  const fields: EnvelopeField[] = []
  const place = (type: FieldType, person: ClientSigner, label?: string) => {
    const field = newField(type, person.id, label)
    fields.push(field)
    const mark = document.createElement('span')
    mark.dataset.field = field.id
    return mark
  }
  for (const [index, block] of [...body.querySelectorAll('.sign')].entries()) {
    const line = block.querySelector('.sign-line')
    if (index > 0 && !people[index]) people.push(signer(t('esignature:ourSigner', 'Our signer'), index + 1))
    line?.replaceWith(place('signature', people[index]!))
  }
  for (const table of body.querySelectorAll('table')) {
    if (table.querySelector('thead') && !table.querySelector('tbody tr')) table.remove()
  }
  const texts = document.createTreeWalker(body, NodeFilter.SHOW_TEXT)
  const found: Text[] = []
  while (texts.nextNode())
    if (texts.currentNode instanceof Text && texts.currentNode.data.includes('⟦')) found.push(texts.currentNode)
  for (const node of found) {
    const parts = node.data.split(/(⟦\w+⟧)/).map((part) => {
      const type = customerMarks[part]
      return type ? place(type, people[0]!, type === 'text' ? t('esignature:companyName', 'Company') : undefined) : part
    })
    node.replaceWith(...parts)
  }
  const html = cleanHtml(body.innerHTML)
  if (!html.replace(/<[^>]*>/g, '').trim()) throw refusal(t('esignature:emptyFile', 'Nothing can be read in this file'))
  return { html, fields, signers: people }
}

/** Reads a file as an agreement, or says why that does not work. */
export async function readAgreement(file: File, format: AgreementFormat): Promise<ReadAgreement> {
  const ending = endingOf(file)
  if (ending === 'pdf') return readPdf(file)
  if (ending === 'docx') return readWord(file, format)
  if (ending) return readMarkup(decodeText(await file.arrayBuffer()))
  throw refusal(translations.t('esignature:otherFile', 'Choose a PDF, a Word file or a web page'))
}
