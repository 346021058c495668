import { translations } from '~/packages/core/translations'
import { filledPayload, type ItemPayload } from '~/packages/core/vault/itemSecrets'
import { refusal } from '~/packages/db/backendError'
import { hostOf } from '~/modules/legal/vault/hostOf'
import { parseCsv } from './parseCsv'

export type ImportItem = {
  name: string
  itemType: 'login' | 'note'
  /** The folder that it came from; empty without one. */
  collectionName: string
  favorite: boolean
  payload: ItemPayload
}

export type ImportResult = {
  items: ImportItem[]
  /** Rows that gave no item, by their number below the header. */
  skippedRows: number[]
  /** Of each item that had been there before. */
  duplicateKeys: string[]
}

export type ColumnField = 'name' | 'username' | 'password' | 'url' | 'notes' | 'totp' | 'collection' | 'ignore'

/** The same for items that open the same place for the same person. */
export const duplicateKeyOf = ({ name, itemType, payload: { url, username, notes } }: ImportItem): string =>
  JSON.stringify([name.toLowerCase(), url ?? '', username ?? '', itemType === 'note' ? notes : ''])

function resultOf(rows: string[][], itemOf: (row: string[]) => ImportItem | undefined): ImportResult {
  const result: ImportResult = { items: [], skippedRows: [], duplicateKeys: [] }
  const keys = new Set<string>()
  for (const [index, row] of rows.entries()) {
    const item = itemOf(row)
    if (!item) {
      result.skippedRows.push(index + 1)
      continue
    }
    const key = duplicateKeyOf(item)
    if (keys.has(key)) result.duplicateKeys.push(key)
    keys.add(key)
    result.items.push(item)
  }
  return result
}

const headersOf = (row: string[] = []) => row.map((header) => header.trim().toLowerCase())

/** Stands in such exports in place of the address of a note. */
const noteMark = 'http://sn'

export const isLastPassHeader = (row: string[]): boolean => {
  const headers = headersOf(row)
  return ['extra', 'grouping', 'fav'].every((header) => headers.includes(header))
}

export function importLastPassCsv(text: string): ImportResult {
  const [header, ...rows] = parseCsv(text)
  if (!header) return { items: [], skippedRows: [], duplicateKeys: [] }
  const headers = headersOf(header)
  if (!headers.includes('url') || !headers.includes('name')) {
    throw refusal(translations.t('passwords:import.noExport', 'Not a LastPass CSV export: missing url/name columns'))
  }
  return resultOf(rows, (row) => {
    const cell = (name: string) => row[headers.indexOf(name)] ?? ''
    const url = cell('url').trim()
    const name = cell('name').trim() || hostOf(url)
    if (!name) return undefined
    const isNote = url === noteMark
    const [username, password, totp, notes] = ['username', 'password', 'totp', 'extra'].map(cell)
    return {
      name,
      itemType: isNote ? 'note' : 'login',
      collectionName: cell('grouping').trim().replaceAll('\\', ' / '),
      favorite: cell('fav').trim() === '1',
      payload: filledPayload({ url: isNote ? '' : url, username, password, totp, notes }),
    }
  })
}

const guesses: [RegExp, ColumnField][] = [
  [/^(name|title|item|account)$/, 'name'],
  [/^(url|web ?site|site|login_uri)$/, 'url'],
  [/user ?name|login|email/, 'username'],
  [/^pass$|password/, 'password'],
  [/note|extra|comment/, 'notes'],
  [/totp|otp|2fa|authenticator/, 'totp'],
  [/group|folder|collection|category/, 'collection'],
]

/** What the columns of a file are likely to hold, by their headers. */
export const guessColumnFields = (header: string[]): ColumnField[] =>
  headersOf(header).map((name) => guesses.find(([words]) => words.test(name))?.[1] ?? 'ignore')

export function importMappedCsv(text: string, fields: ColumnField[]): ImportResult {
  const [, ...rows] = parseCsv(text)
  return resultOf(rows, (row) => {
    const found: Partial<Record<ColumnField, string>> = {}
    for (const [column, field] of fields.entries()) if (row[column]) found[field] = row[column]
    const payload = filledPayload(found)
    const name = found.name?.trim() || hostOf(payload.url) || payload.username
    if (!name) return undefined
    return {
      name,
      itemType: payload.password || payload.username || payload.url ? 'login' : 'note',
      collectionName: found.collection?.trim() ?? '',
      favorite: false,
      payload,
    }
  })
}
