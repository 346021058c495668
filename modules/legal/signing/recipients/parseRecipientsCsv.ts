import { colon } from '~/packages/core/languages/colon'
import { isEmailAddress } from '~/packages/core/signing/isEmailAddress'
import { translations } from '~/packages/core/translations'
import { detectDelimiter, readLines } from '~/shared/records/parseDelimitedText'

export type Recipient = { id: string; name: string; email: string }

const cleanCell = (cell = '') => cell.trim().replace(/^["']/, '').replace(/["']$/, '')

/** The people in a list of names and addresses, and a message for each line that names none. */
export function parseRecipientsCsv(text: string): { valid: Recipient[]; errors: string[] } {
  const content = text.trim()
  const { t } = translations
  if (!content) return { valid: [], errors: [t('esignature:list.empty', 'CSV file is empty')] }
  const rows = [...readLines(content, content.includes('\t') ? '\t' : detectDelimiter(content))]
  const valid: Recipient[] = []
  const errors: string[] = []
  const first = rows[0]?.join(' ') ?? ''
  // Somebody at "email.example" is no header.
  const hasHeader = /name|email/i.test(first) && !first.includes('@')
  for (const [index, cells] of rows.entries()) {
    if (cells.every((cell) => !cell.trim()) || (hasHeader && index === 0)) continue
    const refuse = (reason: string) =>
      errors.push(`${t('common:import.line', 'Line {{line}}', { line: index + 1 })}${colon()}${reason}`)
    const [name, email] = [cleanCell(cells[0]), cleanCell(cells[1]).toLowerCase()]
    if (cells.length < 2) refuse(t('esignature:list.incomplete', 'Missing name or email'))
    else if (!name) refuse(t('esignature:list.nameless', 'Name is empty'))
    else if (!isEmailAddress(email)) refuse(t('esignature:list.noAddress', 'Invalid email "{{email}}"', { email }))
    else valid.push({ id: crypto.randomUUID(), name, email })
  }
  return { valid, errors }
}
