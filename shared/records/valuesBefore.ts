import type { Change, Changed, RecordRow } from './recordKind'

type Values = Record<string, unknown>

export const isSame = (one: unknown, other: unknown) => JSON.stringify(one ?? null) === JSON.stringify(other ?? null)

/** What takes a change back: the earlier values of all that it changed. */
export function valuesBefore<Row extends RecordRow>({ before, after }: Changed<Row>): Change<Row> {
  const later: Values = { ...after }
  const values: Values = Object.fromEntries(
    Object.entries(before).filter(([column, value]) => column !== 'updated_at' && !isSame(value, later[column])),
  )
  if (values.custom_fields) {
    // They are merged, so one that was not there is emptied.
    const added = Object.keys(Object(later.custom_fields)).map((name) => [name, null])
    values.custom_fields = { ...Object.fromEntries(added), ...Object(values.custom_fields) }
  }
  return { ...(values as Partial<Row>), id: before.id }
}
