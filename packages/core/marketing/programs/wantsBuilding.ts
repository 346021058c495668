/** A record with its fields in one order, as the database gives them in another. */
const inOrder = (_: string, value: unknown): unknown =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
    ? Object.fromEntries(Object.entries(value).toSorted(([one], [next]) => (one < next ? -1 : 1)))
    : value

const written = (payload: unknown) => JSON.stringify(payload ?? null, inOrder)

export type BuiltPlatform = { status: string; external_campaign_id: string | null; started_at: string | null }

/**
 * Whether a publication builds a network. What runs, or ran once, is left alone; what waits there is built anew if the program says
 * something else by now.
 */
export function wantsBuilding(
  { status, external_campaign_id: external, started_at }: BuiltPlatform,
  payload: unknown,
  built: unknown,
): boolean {
  if (status === 'skipped' || status === 'live' || status === 'publishing') return false
  // What was deleted there is built again.
  return (
    !external || status === 'error' || (!started_at && payload !== undefined && written(payload) !== written(built))
  )
}
