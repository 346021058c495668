import { isEmailAddress } from '~/packages/core/signing/isEmailAddress'
import { detectDelimiter, readLines } from '~/shared/records/parseDelimitedText'

export type Recipient = { id: string; name: string; email: string }

const cleanCell = (cell = '') => cell.trim().replace(/^["']/, '').replace(/["']$/, '')

/** The people in a list of names and addresses, and a message for each line that names none. */
export function parseRecipientsCsv(text: string): { valid: Recipient[]; errors: string[] } {
  const content = text.trim()
  if (!content) return { valid: [], errors: ['CSV file is empty'] }
  const rows = [...readLines(content, content.includes('\t') ? '\t' : detectDelimiter(content))]
  const valid: Recipient[] = []
  const errors: string[] = []
  const first = rows[0]?.join(' ') ?? ''
  // Somebody at "email.example" is no header.
  const hasHeader = /name|email/i.test(first) && !first.includes('@')
  for (const [index, cells] of rows.entries()) {
    if (cells.every((cell) => !cell.trim()) || (hasHeader && index === 0)) continue
    const place = `Line ${index + 1}`
    const [name, email] = [cleanCell(cells[0]), cleanCell(cells[1]).toLowerCase()]
    if (cells.length < 2) errors.push(`${place}: Missing name or email`)
    else if (!name) errors.push(`${place}: Name is empty`)
    else if (!isEmailAddress(email)) errors.push(`${place}: Invalid email "${email}"`)
    else valid.push({ id: crypto.randomUUID(), name, email })
  }
  return { valid, errors }
}
