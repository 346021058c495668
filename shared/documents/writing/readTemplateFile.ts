import { decodeText } from '~/packages/core/files/decodeText'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { translations } from '~/packages/core/translations'
import { refusal } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'

export type LoadedTemplate = { kind: 'html' | 'text'; name: string; html: string }

/** A file as the text of a template, with the name that it gives it; undefined for other kinds of files. */
export async function readTemplateFile(file: File): Promise<LoadedTemplate | undefined> {
  const [, name = '', ending = ''] = /^(.*)\.(html?|txt)$/i.exec(file.name) ?? []
  if (!ending) return undefined
  const text = decodeText(await file.arrayBuffer())
  if (ending.toLowerCase() !== 'txt') return { kind: 'html', name, html: text }
  return { kind: 'text', name, html: asWritten(text) }
}

/** A text with its lines, in the letters of the document. */
const asWritten = (text: string) =>
  `<pre style="font:inherit;white-space:pre-wrap;overflow-wrap:anywhere">${escapeMarkup(text)}</pre>`

const papers: Record<string, string> = {
  pdf: 'application/pdf',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
}
const paperType = (file: File) => papers[/\.(pdf|docx)$/i.exec(file.name)?.[1]?.toLowerCase() ?? '']

/** Files whose words can be read, though not their looks. */
export const isPaper = (file: File): boolean => paperType(file) !== undefined

/** The words of a PDF or a Word document; what cannot be read says why. */
export async function readPaperWords(file: File): Promise<LoadedTemplate> {
  const mimeType = paperType(file) ?? file.type
  const url = (await dataUrlOf(file)).replace(/^data:[^;,]*/, `data:${mimeType}`)
  const { text, message } = await callFunction('extract-document-text', { url, filename: file.name, mimeType })
  if (!text?.trim()) throw refusal(message ?? translations.t('papers:noWords', 'There are no words in this file'))
  return { kind: 'text', name: file.name.replace(/\.\w+$/, ''), html: asWritten(text) }
}
