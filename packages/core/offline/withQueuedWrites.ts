import type { RowWrite } from './queuedWrite'

/** Rows as they will be once the queued writes have arrived; what was read before knows nothing of them. */
export function withQueuedWrites<Row extends { id: string }>(
  rows: Row[],
  writes: RowWrite[],
  newRow?: (values: Record<string, unknown> & { id: string }) => Row,
): Row[] {
  const result = new Map(rows.map((row) => [row.id, row]))
  for (const write of writes) {
    if ('madeId' in write) continue
    if (write.kind === 'insert') {
      if (newRow && !result.has(write.row.id)) result.set(write.row.id, newRow(write.row))
      continue
    }
    const row = result.get(write.key.value)
    if (row) result.set(row.id, { ...row, ...write.values })
  }
  return [...result.values()]
}
