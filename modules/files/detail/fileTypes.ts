import { File, FileSpreadsheet, FileText, Presentation, type LucideIcon } from 'lucide-react'
import type { Tone } from '~/shared/ui/tones'
import { isShownImage } from '~/packages/core/files/isShownImage'

export type PreviewStrategy = 'pdf' | 'word' | 'excel' | 'powerpoint' | 'csv' | 'text' | 'default'
export type DocumentStyle = { icon: LucideIcon; tone: Tone; label?: string }

const strategies: [PreviewStrategy, RegExp, RegExp][] = [
  ['pdf', /pdf/, /\.pdf$/],
  ['excel', /excel|spreadsheet/, /\.xlsx?$/],
  ['powerpoint', /powerpoint|presentation/, /\.pptx?$/],
  ['word', /word|document/, /\.docx?$/],
  ['csv', /^text\/csv$/, /\.csv$/],
  ['text', /text/, /\.(txt|md)$/],
]

/** Which viewer shows a document. The first that fits by its kind or its name. */
export function getPreviewStrategy(mimeType = '', fileName = ''): PreviewStrategy {
  const [type, name] = [mimeType.toLowerCase(), fileName.toLowerCase()]
  return strategies.find(([, ofType, ofName]) => ofType.test(type) || ofName.test(name))?.[0] ?? 'default'
}

/** Whether browsers show a file themselves. Any other one they would save, under the name of its address. */
export const isShownByBrowsers = (mimeType = ''): boolean =>
  isShownImage(mimeType) || /^(video|audio|text)\/|pdf$/.test(mimeType)

const plain: DocumentStyle = { icon: File, tone: 'neutral' }
const styles: Partial<Record<PreviewStrategy, DocumentStyle>> = {
  pdf: { icon: FileText, tone: 'red', label: 'PDF' },
  excel: { icon: FileSpreadsheet, tone: 'green', label: 'XLS' },
  powerpoint: { icon: Presentation, tone: 'orange', label: 'PPT' },
  word: { icon: FileText, tone: 'blue', label: 'DOC' },
}

export const getDocumentStyle = (mimeType?: string, fileName?: string): DocumentStyle =>
  styles[getPreviewStrategy(mimeType, fileName)] ?? plain
