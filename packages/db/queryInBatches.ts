import { normalizeBackendError } from './backendError'

type Batches = {
  /** Short enough for the address of a request. */
  size?: number
  /** How many requests are under way together. */
  atOnce?: number
  signal?: AbortSignal
}

/** The rows for a long list of values: `queryInBatches(ids, (some) => backendClient.from('profiles').select().in('user_id', some))`. */
export async function queryInBatches<Value, Row>(
  values: Value[],
  buildQuery: (some: Value[]) => PromiseLike<{ data: Row[] | null; error: unknown }>,
  { size = 100, atOnce = 6, signal }: Batches = {},
): Promise<{ data: Row[] }> {
  const left = [...new Set(values)]
  const rows: Row[] = []
  const readOn = async () => {
    while (left.length > 0 && !signal?.aborted) {
      const { data, error } = await buildQuery(left.splice(0, size))
      if (error) throw normalizeBackendError(error)
      rows.push(...(data ?? []))
    }
  }
  await Promise.all(Array.from({ length: atOnce }, readOn))
  return { data: rows }
}
