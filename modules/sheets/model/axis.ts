import type { Place } from './sheet'

/**
 * The rows of a sheet, or its columns. Each has a number of its own for as long as it exists: what moves is only their order.
 * In a new sheet the numbers are the places.
 */
export type Axis = {
  /** What differs from the order of the numbers. */
  places: Map<number, Place>
  set: (id: number, place: Place | null) => void
  /** The number of what stands at a place. */
  idAt: (index: number) => number
  /** Where a number stands; -1 for what was deleted or pushed out of the sheet. */
  indexOf: (id: number) => number
  /** Where it stands, or where the next one stands that is still there: for the ends of ranges. */
  nearest: (id: number, direction: 1 | -1) => number
  /** Puts new ones before a place. Gives back what has to be set. */
  insert: (index: number, count: number) => [id: number, place: Place][]
  remove: (from: number, to: number) => [id: number, place: Place][]
}

type Order = { ids: number[]; places: number[]; indices: Map<number, number> }

const firstNewId = 2 ** 20
const newId = () => firstNewId + Math.floor(Math.random() * (2 ** 31 - firstNewId))

/** Two neighbours closer than this make room before something comes between them. */
const closest = 1e-6

export function createAxis(limit: number): Axis {
  const places = new Map<number, Place>()
  let known: Order | undefined

  function arrange(): Order {
    const found: [place: number, id: number][] = []
    let gone = 0
    for (const [id, place] of places)
      if (typeof place === 'number') found.push([place, id])
      else gone++
    for (let id = 0; id < limit + gone; id++) if (!places.has(id)) found.push([id, id])
    found.sort(([one, id], [other, otherId]) => one - other || id - otherId)
    found.length = limit
    const ids = found.map(([, id]) => id)
    return { ids, places: found.map(([place]) => place), indices: new Map(ids.map((id, index) => [id, index])) }
  }
  const order = () => (known ??= arrange())

  const indexOf = (id: number) => {
    if (places.size === 0) return id < limit ? id : -1
    return order().indices.get(id) ?? -1
  }

  function nearest(id: number, direction: 1 | -1): number {
    const index = indexOf(id)
    if (index !== -1) return index
    const place = places.get(id)
    const was = typeof place === 'object' ? place.was : (place ?? id)
    const found = order().places
    // The first one that stands after it.
    let [low, high] = [0, found.length]
    while (low < high) {
      const middle = (low + high) >> 1
      if ((found[middle] ?? 0) < was) low = middle + 1
      else high = middle
    }
    return direction === 1 ? low : low - 1
  }

  function insert(index: number, count: number): [number, Place][] {
    const { ids, places: found } = order()
    const placeAt = (at: number) => found[at] ?? (at < 0 ? (found[0] ?? 0) + at : (found.at(-1) ?? 0) + at - limit + 1)
    let [from, to] = [index, index]
    while ((placeAt(to) - placeAt(from - 1)) / (to - from + count + 1) < closest) {
      from = Math.max(0, from - 1)
      to += 1
    }
    const created = Array.from({ length: count }, newId)
    const all = [...ids.slice(from, index), ...created, ...ids.slice(index, to)]
    const [start, end] = [placeAt(from - 1), placeAt(to)]
    return all.map((id, at) => [id, start + ((end - start) * (at + 1)) / (all.length + 1)])
  }

  return {
    places,
    set(id, place) {
      if (place === null) places.delete(id)
      else places.set(id, place)
      known = undefined
    },
    idAt: (index) => (places.size === 0 ? index : (order().ids[index] ?? index)),
    indexOf,
    nearest,
    insert,
    remove(from, to) {
      const { ids, places: found } = order()
      return ids.slice(from, to + 1).map((id, at) => [id, { was: found[from + at] ?? id }])
    },
  }
}
