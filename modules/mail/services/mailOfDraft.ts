import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** The subject of a mail that AI has drafted with a line "Subject: …", and its text as markup. */
export function mailOfDraft(draft: string): { subject: string; body: string } {
  const [, subject = '', text = draft] = /^\s*\**Subject:\**[ \t]*([^\n]*)\n([^]*)$/i.exec(draft) ?? []
  const paragraphs = text.trim().split(/\n{2,}/)
  const body = paragraphs.map((paragraph) => `<p>${escapeMarkup(paragraph).replaceAll('\n', '<br>')}</p>`).join('')
  return { subject: subject.replaceAll('*', '').trim(), body }
}
