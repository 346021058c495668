import { isPicture, type SigningField } from '~/packages/core/signing/openedSigning'
import { localText, readJson } from '~/packages/db/textStore'

/** From the first page to the last, and on each from the top. */
export const inReadingOrder = (fields: SigningField[]): string[] =>
  fields.toSorted((one, other) => one.page - other.page || one.y - other.y || one.x - other.x).map(({ id }) => id)

export const isMissing = ({ required, value }: SigningField): boolean => required && !value.trim()

/** The next field to fill in after a place in the order, beginning anew at its end; -1 where all are filled. */
export function nextMissing(fields: SigningField[], order: string[], after = -1): number {
  const missing = new Set(fields.filter(isMissing).map(({ id }) => id))
  const places = order.flatMap((id, place) => (missing.has(id) ? [place] : []))
  return places.find((place) => place > after) ?? places[0] ?? -1
}

/** What was filled in on this device before. Nobody signs for the last person at it: signatures are never kept. */
export function withProgress(fields: SigningField[], key: string | undefined, signer: { name: string; email: string }) {
  const kept = (key && readJson<Record<string, unknown>>(localText.get(key))) || {}
  const known: Partial<Record<SigningField['type'], string>> = { name: signer.name, email: signer.email }
  return fields.map((field) => {
    const value = isPicture(field) ? undefined : kept[field.id]
    return { ...field, value: typeof value === 'string' ? value : field.value || (known[field.type] ?? '') }
  })
}

export function keepProgress(fields: SigningField[], key: string | undefined): void {
  const entries = fields.flatMap((field) => (isPicture(field) ? [] : [[field.id, field.value]]))
  if (key) localText.set(key, JSON.stringify(Object.fromEntries(entries)))
}
