import { packOrder, unpackOrder } from './packedOrder'
import type { Beside, Place } from './sheet'

/**
 * The rows of a sheet, or its columns. Each has a number of its own for as long as it exists: what moves is only their order.
 * In a new sheet the numbers are the places.
 *
 * Sorting leaves all places as they are and says who stands at them. So there are two ways to remember a row: by its number,
 * which goes along, or by the number that belongs to its place, which stays. Ranges over several rows are remembered by places.
 */
export type Axis = {
  /** What differs from the order of the numbers. */
  places: Map<number, Place>
  set: (id: number, place: Place | null) => void
  /** The number of what stands at a place. */
  idAt: (index: number) => number
  /** Where a number stands; -1 for what was deleted or pushed out of the sheet. */
  indexOf: (id: number) => number
  /** Where it stands, or where the next one stands that is still there. */
  nearest: (id: number, direction: 1 | -1) => number
  /** The number that belongs to a place, whoever was sorted to it. */
  slotAt: (index: number) => number
  /** Where the place of a number is now, or the next one: for the ends of ranges. */
  nearestSlot: (id: number, direction: 1 | -1) => number
  /** Puts new ones before a place. Gives back what has to be set. */
  insert: (index: number, count: number) => [id: number, place: Place][]
  remove: (from: number, to: number) => [id: number, place: Place][]
  /** Puts those from a place on into another order, given by where they stand now. */
  sort: (from: number, order: number[]) => [id: number, place: Place][]
}

type Order = {
  ids: number[]
  places: number[]
  indices: Map<number, number>
  /** Whose places they are, where that is somebody else. */
  owners?: Map<number, number>
  /** Places whose row was deleted, with those that stood beside it then. */
  empty: Map<number, Beside>
}

const firstNewId = 2 ** 20
const newId = () => firstNewId + Math.floor(Math.random() * (2 ** 31 - firstNewId))

/** Two neighbours closer than this make room before something comes between them. */
const closest = 1e-6
/** Under this number stands the order into which the others were sorted. */
const sorted = -1

/** The first that stands at a place or after it, or the last before. */
function nearIn(found: number[], place: number, direction: 1 | -1): number {
  let [low, high] = [0, found.length]
  while (low < high) {
    const middle = (low + high) >> 1
    if ((found[middle] ?? 0) < place) low = middle + 1
    else high = middle
  }
  return direction === 1 || found[low] === place ? low : low - 1
}

export function createAxis(limit: number): Axis {
  const places = new Map<number, Place>()
  let known: Order | undefined

  const isGone = (id: number) => typeof places.get(id) === 'object'
  /** Where a number belongs, whoever stands there. */
  const ownPlace = (id: number): number => {
    const place = places.get(id)
    return typeof place === 'object' ? (place.from ?? place.was) : typeof place === 'number' ? place : id
  }
  const sortedIds = (): number[] => {
    const order = places.get(sorted)
    return typeof order === 'string' ? unpackOrder(order) : []
  }
  const slotsOf = (ids: number[]) => ids.map(ownPlace).toSorted((one, other) => one - other)

  function arrange(): Order {
    const found: [place: number, id: number][] = []
    const listed = sortedIds()
    const slots = slotsOf(listed)
    const moved = new Map(listed.map((id, at) => [id, slots[at] ?? id]))
    const empty: Order['empty'] = new Map()
    let gone = 0
    for (const [id, place] of places)
      if (typeof place === 'number') found.push([moved.get(id) ?? place, id])
      else if (typeof place === 'object') {
        gone++
        if (place.beside) empty.set(moved.get(id) ?? place.was, place.beside)
      }
    for (let id = 0; id < limit + gone; id++) if (!places.has(id)) found.push([moved.get(id) ?? id, id])
    found.sort(([one, id], [other, otherId]) => one - other || id - otherId)
    found.length = limit
    const ids = found.map(([, id]) => id)
    return {
      ids,
      places: found.map(([place]) => place),
      indices: new Map(ids.map((id, index) => [id, index])),
      owners: listed.length > 0 ? new Map(listed.map((id) => [ownPlace(id), id])) : undefined,
      empty,
    }
  }
  const order = () => (known ??= arrange())

  const indexOf = (id: number) => {
    if (places.size === 0) return id < limit ? id : -1
    return order().indices.get(id) ?? -1
  }

  const indexNear = (place: number, direction: 1 | -1) => nearIn(order().places, place, direction)

  /** From a deleted one on with what stood beside it: whatever came there since lies outside. */
  function besideEmpty(start: number, beside: Beside | undefined, direction: 1 | -1): number {
    let [place, next] = [start, beside]
    while (next) {
      const id = next[direction === 1 ? 1 : 0]
      if (id === null) return direction === 1 ? limit : -1
      const further = ownPlace(id)
      if ((further - place) * direction <= 0) break
      place = further
      next = order().empty.get(place)
    }
    return indexNear(place, direction)
  }

  function nearest(id: number, direction: 1 | -1): number {
    const index = indexOf(id)
    if (index !== -1) return index
    const place = places.get(id)
    if (typeof place === 'object') return besideEmpty(place.was, place.beside, direction)
    return indexNear(typeof place === 'number' ? place : id, direction)
  }

  const slotAt = (index: number): number => {
    const { ids, places: found, owners } = order()
    return owners?.get(found[index] ?? index) ?? ids[index] ?? index
  }

  function insert(index: number, count: number): [number, Place][] {
    const { places: found } = order()
    const placeAt = (at: number) => found[at] ?? (at < 0 ? (found[0] ?? 0) + at : (found.at(-1) ?? 0) + at - limit + 1)
    let [from, to] = [index, index]
    while ((placeAt(to) - placeAt(from - 1)) / (to - from + count + 1) < closest) {
      from = Math.max(0, from - 1)
      to += 1
    }
    const created = Array.from({ length: count }, newId)
    const slots = (first: number, last: number) =>
      Array.from({ length: Math.max(0, last - first) }, (_, at) => slotAt(first + at))
    const all = [...slots(from, index), ...created, ...slots(index, to)]
    const [start, end] = [placeAt(from - 1), placeAt(to)]
    // Never just where one was deleted.
    const aside = Math.random() / 2
    return all.map((id, at) => {
      const [before, place] = [places.get(id), start + ((end - start) * (at + 0.5 + aside)) / (all.length + 0.5)]
      return [id, typeof before === 'object' ? { ...before, from: place } : place]
    })
  }

  function sort(from: number, wanted: number[]): [number, Place][] {
    const { ids, places: found, indices } = order()
    const listed = sortedIds()
    const stands = listed.flatMap((id) => indices.get(id) ?? [])
    const [first, last] = [Math.min(from, ...stands), Math.max(from + wanted.length - 1, ...stands)]
    const next = [
      ...ids.slice(first, from),
      ...wanted.map((index) => ids[index] ?? index),
      ...ids.slice(from + wanted.length, last + 1),
    ]
    // Places of rows that were deleted since stay empty.
    const gone = listed.filter(isGone)
    const shown = new Set(found.slice(first, last + 1))
    let [row, empty] = [0, 0]
    const all = slotsOf([...next, ...gone]).map((slot) => (shown.has(slot) ? next[row++] : gone[empty++]) ?? 0)
    return [[sorted, packOrder(all)]]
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
    slotAt: (index) => (places.size === 0 ? index : slotAt(index)),
    nearestSlot(id, direction) {
      if (places.size === 0 || !order().owners) return nearest(id, direction)
      const place = ownPlace(id)
      return besideEmpty(place, order().empty.get(place), direction)
    },
    insert,
    remove(from, to) {
      const { ids, places: found } = order()
      const beside: Beside = [from > 0 ? slotAt(from - 1) : null, to < limit - 1 ? slotAt(to + 1) : null]
      return ids.slice(from, to + 1).map((id, at) => {
        const [was, own] = [found[from + at] ?? id, ownPlace(id)]
        return [id, was === own ? { was, beside } : { was, from: own, beside }]
      })
    },
    sort,
  }
}
