import { isEmailAddress } from '~/packages/core/signing/isEmailAddress'

export type Recipient = { id: string; name: string; email: string }

const cleanCell = (cell = '') => cell.trim().replace(/^["']/, '').replace(/["']$/, '')

/** The people in a list of names and addresses, and a message for each line that names none. */
export function parseRecipientsCsv(text: string): { valid: Recipient[]; errors: string[] } {
  const lines = text.trim().split('\n')
  if (lines.length === 1 && lines[0] === '') return { valid: [], errors: ['CSV file is empty'] }
  const valid: Recipient[] = []
  const errors: string[] = []
  const [first = ''] = lines
  // Somebody at "email.example" is no header.
  const hasHeader = /name|email/i.test(first) && !first.includes('@')
  // Where amounts have a comma, spreadsheet programs part fields by semicolons.
  const usual = /^[^,]*;[^,]*$/.test(first) ? ';' : ','
  for (const [index, line] of lines.entries()) {
    const row = line.trim()
    if (!row || (hasHeader && index === 0)) continue
    const place = `Line ${index + 1}`
    const cells = row.split(row.includes('\t') ? '\t' : usual)
    const [name, email] = [cleanCell(cells[0]), cleanCell(cells[1]).toLowerCase()]
    if (cells.length < 2) errors.push(`${place}: Missing name or email`)
    else if (!name) errors.push(`${place}: Name is empty`)
    else if (!isEmailAddress(email)) errors.push(`${place}: Invalid email "${email}"`)
    else valid.push({ id: crypto.randomUUID(), name, email })
  }
  return { valid, errors }
}
