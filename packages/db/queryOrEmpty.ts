import { normalizeBackendError } from './backendError'

/** A relation or a procedure that this backend does not have. */
const missing = new Set(['42P01', '42883', 'PGRST205', 'PGRST202'])

export function isMissingFromBackend(error: unknown): boolean {
  return missing.has(String(normalizeBackendError(error).code))
}

/** The rows of a query, or none where its table or procedure belongs to a feature that is not installed. */
export async function queryOrEmpty<Row>(query: PromiseLike<{ data: Row[] | null; error: unknown }>): Promise<Row[]> {
  const { data, error } = await query
  if (!error) return data ?? []
  if (isMissingFromBackend(error)) return []
  throw normalizeBackendError(error)
}
