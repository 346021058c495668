import type { Account, AccountFields } from './outsideService'

/** Whose account a service tells of; undefined where it names nobody. */
export function readAccount(answer: Record<string, unknown>, fields: AccountFields): Account | undefined {
  const words = (names: (string | undefined)[]) =>
    names.flatMap((name) => {
      const value = name && answer[name]
      return typeof value === 'string' || typeof value === 'number' || value === true ? String(value) : []
    })
  const [id] = words([fields.id])
  return id ? { id, name: words([fields.name])[0], email: words(fields.email ?? [])[0] } : undefined
}
