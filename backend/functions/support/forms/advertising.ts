import type { Sql } from '~/backend/server/database/database'
import type { ContactFormField } from '~/packages/core/forms/contactForm'

const link = /(?:https?:\/\/|www\.)\S+/gi
/** A few words are often the same, such as "My portfolio". */
const fewestLetters = 20

/**
 * What somebody wrote at length who leads elsewhere, without links and numbers: these differ from one advertisement to the
 * next. Nothing where no link stands in it.
 */
export function advertisedWords(fields: ContactFormField[], data: Record<string, string | boolean>): string | null {
  const said = fields
    .flatMap(({ key, type }) => (type === 'textarea' && data[key] ? [String(data[key])] : []))
    .join(' ')
  const plain = said.replaceAll(link, '')
  const words = plain.toLowerCase().replaceAll(/[^\p{L}\p{M}]+/gu, '')
  return plain !== said && words.length >= fewestLetters ? words.slice(0, 300) : null
}

/** The same advertisement has come by this form before, and nobody has said that it is none. */
export async function isSentAgain(sql: Sql, formId: string, words: string | null): Promise<boolean> {
  if (words === null) return false
  const same = await sql.query<{ is_spam: boolean }>(
    'select is_spam from hub_form_submissions where form_id = $1 and advertised_words = $2 order by created_at limit 2',
    [formId, words],
  )
  return same.length === 1 || same.some((one) => one.is_spam)
}
