import { normalizeBackendError } from './backendError'

/** Short enough for the address of a request. */
const batchSize = 100

/** The rows for a long list of values: `queryInBatches(ids, (some) => backendClient.from('profiles').select().in('user_id', some))`. */
export async function queryInBatches<Value, Row>(
  values: Value[],
  buildQuery: (some: Value[]) => PromiseLike<{ data: Row[] | null; error: unknown }>,
): Promise<{ data: Row[] }> {
  const wanted = [...new Set(values)]
  const count = Math.ceil(wanted.length / batchSize)
  const batches = Array.from({ length: count }, (_, index) => wanted.slice(index * batchSize, (index + 1) * batchSize))
  const answers = await Promise.all(batches.map(buildQuery))
  const error = answers.find((answer) => answer.error)?.error
  if (error) throw normalizeBackendError(error)
  return { data: answers.flatMap((answer) => answer.data ?? []) }
}
