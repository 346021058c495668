import { colon } from '~/packages/core/languages/colon'
import { nameOfParts } from '~/packages/core/people/nameOfParts'
import { isEmailAddress } from '~/packages/core/signing/isEmailAddress'
import { translations } from '~/packages/core/translations'
import { columnWords, isCalled } from '~/shared/records/columnWords'
import { detectDelimiter, readLines } from '~/shared/records/parseDelimitedText'

/** Somebody who gets a copy of a bulk envelope; `contact_id` where they are a contact. */
export type Recipient = { id: string; name: string; email: string; contact_id?: string }

const cleanCell = (cell = '') => cell.trim().replace(/^["']/, '').replace(/["']$/, '')

/** Where names and addresses stand, by the first line where that names them. */
function findPlaces(first: string[]) {
  const placeOf = (words: string) => first.findIndex((cell) => isCalled(words, cell))
  const email = placeOf(columnWords.email)
  const names = {
    whole: placeOf(columnWords.name),
    first: placeOf(columnWords.first_name),
    last: placeOf(columnWords.last_name),
  }
  const isNamed = Object.values(names).some((place) => place >= 0)
  // Somebody at "email.example" is no header.
  const hasHeader = !first.join(' ').includes('@') && (email >= 0 || isNamed)
  const at = email >= 0 && hasHeader ? email : Number(!first[0]?.includes('@'))
  return {
    hasHeader,
    email: at,
    names: hasHeader && isNamed ? names : { whole: at === 0 ? 1 : 0, first: -1, last: -1 },
  }
}

/** The people in a list of names and addresses, and a message for each line that names none. */
export function parseRecipientsCsv(text: string): { valid: Recipient[]; errors: string[] } {
  const content = text.trim()
  const { t } = translations
  if (!content) return { valid: [], errors: [t('esignature:list.empty', 'CSV file is empty')] }
  const rows = [...readLines(content, content.includes('\t') ? '\t' : detectDelimiter(content))]
  const valid: Recipient[] = []
  const errors: string[] = []
  const places = findPlaces(rows[0] ?? [])
  for (const [index, cells] of rows.entries()) {
    if (cells.every((cell) => !cell.trim()) || (places.hasHeader && index === 0)) continue
    const refuse = (reason: string) =>
      errors.push(`${t('common:import.line', 'Line {{line}}', { line: index + 1 })}${colon()}${reason}`)
    const { whole, first, last } = places.names
    const name = nameOfParts({
      whole: cleanCell(cells[whole]),
      first: cleanCell(cells[first]),
      last: cleanCell(cells[last]),
    })
    const email = cleanCell(cells[places.email]).toLowerCase()
    if (cells.length < 2) refuse(t('esignature:list.incomplete', 'Missing name or email'))
    else if (!name) refuse(t('esignature:list.nameless', 'Name is empty'))
    else if (!isEmailAddress(email)) refuse(t('esignature:list.noAddress', 'Invalid email "{{email}}"', { email }))
    else valid.push({ id: crypto.randomUUID(), name, email })
  }
  return { valid, errors }
}
