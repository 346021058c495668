import { escapeMarkup } from '~/packages/core/escapeMarkup'

export type LoadedTemplate = { kind: 'html' | 'text'; name: string; html: string }

/** A file as the text of a template, with the name that it gives it; undefined for other kinds of files. */
export async function readTemplateFile(file: File): Promise<LoadedTemplate | undefined> {
  const [, name = '', ending = ''] = /^(.*)\.(html?|txt)$/i.exec(file.name) ?? []
  if (!ending) return undefined
  const text = await file.text()
  if (ending.toLowerCase() !== 'txt') return { kind: 'html', name, html: text }
  return {
    kind: 'text',
    name,
    html: `<pre style="font:inherit;white-space:pre-wrap;overflow-wrap:anywhere">${escapeMarkup(text)}</pre>`,
  }
}
