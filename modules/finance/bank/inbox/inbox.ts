import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** What was read from the paper of a supplier. */
export type InboxFields = {
  supplier: string
  bill_number: string
  issue_date: string | null
  due_date: string | null
  currency: string
  total: number | null
  tax: number | null
}

export function fieldsOf(stored: Json): InboxFields {
  const fields = jsonObject(stored)
  const word = (name: string) => (typeof fields[name] === 'string' ? fields[name] : '')
  const number = (name: string) => (typeof fields[name] === 'number' ? fields[name] : null)
  return {
    supplier: word('supplier'),
    bill_number: word('bill_number'),
    issue_date: word('issue_date') || null,
    due_date: word('due_date') || null,
    currency: word('currency'),
    total: number('total'),
    tax: number('tax'),
  }
}

/** By which the same file is recognised, whatever it is called. */
export async function contentHash(file: File): Promise<string> {
  const hash = await crypto.subtle.digest('SHA-256', await file.arrayBuffer())
  return Array.from(new Uint8Array(hash), (byte) => byte.toString(16).padStart(2, '0')).join('')
}
