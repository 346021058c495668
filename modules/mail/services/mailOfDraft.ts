import { textToHtml } from '~/packages/core/markup/textToHtml'

/** The subject of a mail that AI has drafted with a line "Subject: …", and its text as markup. */
export function mailOfDraft(draft: string): { subject: string; body: string } {
  const [, subject = '', text = draft] = /^\s*\**Subject:\**[ \t]*([^\n]*)\n([^]*)$/i.exec(draft) ?? []
  return { subject: subject.replaceAll('*', '').trim(), body: textToHtml(text) }
}
