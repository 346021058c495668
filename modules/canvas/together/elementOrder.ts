import type { Array as SharedList } from 'yjs'

/** The most of `next` that already stands in this order. */
function standing(places: Map<string, number>, next: string[]): Set<string> {
  const wanted = next.filter((id) => places.has(id))
  const placeOf = (id: string) => places.get(id) ?? 0
  /** By length, the last one of a row whose end lies lowest. */
  const ends: string[] = []
  const before = new Map<string, string | undefined>()
  for (const id of wanted) {
    let [low, high] = [0, ends.length]
    while (low < high) {
      const middle = (low + high) >> 1
      if (placeOf(ends[middle] ?? '') < placeOf(id)) low = middle + 1
      else high = middle
    }
    before.set(id, ends[low - 1])
    ends[low] = id
  }
  const row = new Set<string>()
  for (let id = ends.at(-1); id !== undefined; id = before.get(id)) row.add(id)
  return row
}

/** Brings a shared order to another one. Only what really moved is written: others may be adding to it. */
export function writeOrder(order: SharedList<string>, next: string[]): void {
  const now = order.toArray()
  // One that two people moved at once stands there twice: the first place counts.
  const places = new Map(now.map((id, place): [string, number] => [id, place]).reverse())
  const kept = standing(places, next)
  for (let place = now.length - 1; place >= 0; place -= 1) {
    const id = now[place] ?? ''
    if (!kept.has(id) || places.get(id) !== place) order.delete(place)
  }
  let place = 0
  while (place < next.length) {
    let end = place
    while (end < next.length && !kept.has(next[end] ?? '')) end += 1
    if (end > place) order.insert(place, next.slice(place, end))
    place = end + 1
  }
}

/** The ids in their order, each once. What nobody has put in order lies above all else. */
export function readOrder(order: SharedList<string>, ids: Iterable<string>): string[] {
  const missing = new Set(ids)
  const named = order.toArray().filter((id) => missing.delete(id))
  return [...named, ...[...missing].sort()]
}
