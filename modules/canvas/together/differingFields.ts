/**
 * Compares two records field by field; null and undefined count as the same, and objects are
 * compared by their JSON, so the order of their keys matters.
 */
type Fields = { [field: string]: unknown }

export const isSameValue = (first: unknown, second: unknown): boolean =>
  (first ?? undefined) === (second ?? undefined) ||
  (typeof first === 'object' && typeof second === 'object' && JSON.stringify(first) === JSON.stringify(second))

/** The fields that differ; nothing where all are alike. */
export function differingFields(before: Fields, after: Fields): Fields | undefined {
  // Fields of both sides count, so one that was removed is reported too: { a: 1 } against {} gives
  // { a: undefined }.
  const fields = new Set([...Object.keys(before), ...Object.keys(after)])
  const different = [...fields].filter((field) => !isSameValue(before[field], after[field]))
  return different.length ? Object.fromEntries(different.map((field) => [field, after[field]])) : undefined
}
