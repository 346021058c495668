import { normalizeRole, type WorkspaceRole } from '~/packages/core/rights/roles'
import { readCsv } from '~/shared/records/csv'

export const isInvitable = (email: string): boolean => /^[^\s@]+@[^\s@.][^\s@]*\.[^\s@.]+$/.test(email.trim())

/** The complete addresses of a typed or pasted text, and what remains of it. */
export function readAddresses(text: string): { emails: string[]; rest: string } {
  const words = text.split(/[\s,;<>"]+/).filter(Boolean)
  const emails = words.filter(isInvitable).map((email) => email.toLowerCase())
  return { emails: [...new Set(emails)], rest: words.filter((word) => !isInvitable(word)).join(' ') }
}

/** Somebody to invite, from a file. */
export type Invitee = { email: string; name: string; role: WorkspaceRole; valid: boolean }

/** What a file may make of people; nobody becomes an owner by an invitation. */
const fileRoles: WorkspaceRole[] = [
  'admin',
  'editor',
  'viewer',
  'api_user',
  'billing_admin',
  'auditor',
  'hr_admin',
  'department_admin',
]

const isHeader = (row: string[]) => !row.some(isInvitable) && row.some((field) => /email|name|role/i.test(field))

/** Rows of address, name and role. Those with a fault come first, to be seen. */
export function readInvitees([first = [], ...others]: string[][]): Invitee[] {
  const rows = isHeader(first) ? others : [first, ...others]
  const found = new Map<string, Invitee>()
  for (const [address = '', name = '', role = ''] of rows) {
    const email = address.toLowerCase()
    const wanted = normalizeRole(role)
    const known = wanted && fileRoles.includes(wanted) ? wanted : 'viewer'
    if (email) found.set(email, { email, name, role: known, valid: isInvitable(email) })
  }
  return [...found.values()].toSorted((one, other) => Number(one.valid) - Number(other.valid))
}

/** The people of a file; undefined for an empty one. */
export async function parseBulkInviteCsv(file: Blob): Promise<Invitee[] | undefined> {
  const rows = await readCsv(file)
  return rows.length > 0 ? readInvitees(rows) : undefined
}
