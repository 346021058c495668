import { documentAsPdf } from '~/modules/documents/services/documentAsPdf'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { escapeMerged, type MergeOptions, type MergeRecord } from './mergeValues'
import { withoutEmptyLines } from './mergeTemplate'
import { renderMergeTemplate } from './renderMergeTemplate'

/** One letter as markup, in which no value brings any of its own. */
export const letterOf = (template: string, record: MergeRecord, options: MergeOptions): string =>
  withoutEmptyLines(renderMergeTemplate(template, record, { ...options, escape: escapeMerged }))

/** All letters as one text. Each begins on a page of its own, which is its first, and keeps its notes. */
export function joinLetters(letters: string[]): string {
  const joined = document.implementation.createHTMLDocument('').body
  let notes: Element | undefined
  for (const [index, letter] of letters.entries()) {
    const { body } = new DOMParser().parseFromString(letter, 'text/html')
    for (const noted of body.querySelectorAll('[data-note-id]'))
      noted.setAttribute('data-note-id', `${noted.getAttribute('data-note-id')}-${index + 1}`)
    const own = body.querySelector(':scope > [data-type="notes"]')
    own?.remove()
    body.querySelector(':scope > section')?.setAttribute('data-page-number-start', '1')
    joined.append(...body.childNodes)
    if (own && notes) notes.append(...own.childNodes)
    else notes ??= own ?? undefined
  }
  if (notes) joined.append(notes)
  return joined.innerHTML
}

type Files = {
  name: string
  letters: { html: string; to: string }[]
  settings: DocumentPageSettings
  signal: AbortSignal
  onProgress: (done: number) => void
}

/** A PDF of each letter, all of them in one file. */
export async function lettersAsFiles({ name, letters, settings, signal, onProgress }: Files): Promise<Blob> {
  const files: { name: string; file: Blob }[] = []
  for (const { html, to } of letters) {
    signal.throwIfAborted()
    const title = to ? `${name}, ${to}` : name
    // One after the other: each is laid out on the page, which goes on answering meanwhile.
    // oxlint-disable-next-line no-await-in-loop
    const { file } = await documentAsPdf(name, html, settings)
    files.push({ name: `${fileNameOf(title, 'letter')}.pdf`, file })
    onProgress(files.length)
  }
  const { zipOf } = await import('~/shared/files/zipOf')
  return zipOf(files)
}
