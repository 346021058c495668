import { createID, type Doc, getItem, type ID, Item } from 'yjs'

/**
 * What a change wrote anew in another place, as nothing that is shared can be moved: as many letters from `from` on as from `to`
 * on, or a line. They are parted where their line did not go with them, as Enter and Backspace do.
 */
export type Copied = { from: ID; to: ID; length: number; isParted: boolean }

/** Each letter is known by who wrote it and its place in all that they wrote. Copies are found by blocks of such places. */
const blockSize = 64

function createLookup(side: 'from' | 'to') {
  const blocks = new Map<string, Copied[]>()
  const other = side === 'from' ? 'to' : 'from'
  return {
    add(copied: Copied): void {
      const { client, clock } = copied[side]
      const last = Math.floor((clock + copied.length - 1) / blockSize)
      for (let block = Math.floor(clock / blockSize); block <= last; block++) {
        const key = `${client}/${block}`
        const known = blocks.get(key)
        if (known) known.push(copied)
        else blocks.set(key, [copied])
      }
    },
    find({ client, clock }: ID): { id: ID; isParted: boolean }[] {
      const found: { id: ID; isParted: boolean }[] = []
      for (const copied of blocks.get(`${client}/${Math.floor(clock / blockSize)}`) ?? []) {
        const offset = clock - copied[side].clock
        if (offset < 0 || offset >= copied.length) continue
        found.push({ id: createID(copied[other].client, copied[other].clock + offset), isParted: copied.isParted })
      }
      return found
    },
  }
}

/** More copies of one letter than people make: somebody sent nonsense. */
const most = 1000

export type Copies = ReturnType<typeof followCopies>

/** Knows of each letter what it was and what it became, on whatever page that happened. */
export function followCopies(ydoc: Doc) {
  const log = ydoc.getArray<number[]>('copies')
  const [became, was] = [createLookup('from'), createLookup('to')]
  let arrived: Copied[] = []

  function add(copied: Copied): void {
    became.add(copied)
    was.add(copied)
  }
  function read(values: unknown[]): Copied[] {
    const all: Copied[] = []
    for (const value of values) {
      const numbers = Array.isArray(value) && value.every(Number.isInteger) ? (value as number[]) : []
      for (let at = 0; at + 6 <= numbers.length; at += 6) {
        const [client = 0, clock = 0, toClient = 0, toClock = 0, length = 0, isParted] = numbers.slice(at, at + 6)
        const [from, to] = [createID(client, clock), createID(toClient, toClock)]
        all.push({ from, to, length, isParted: isParted === 1 })
      }
    }
    return all
  }
  for (const copied of read(log.toArray())) add(copied)
  log.observe(({ changes, transaction }) => {
    if (transaction.local) return
    const added = read(changes.delta.flatMap(({ insert }) => (Array.isArray(insert) ? insert : [])))
    for (const copied of added) add(copied)
    arrived.push(...added)
  })

  const stands = (id: ID): boolean => {
    const item = getItem(ydoc.store, id)
    return item instanceof Item && !item.deleted
  }
  /** Everything that a letter was before, the last first. */
  function lineage(id: ID): { id: ID; isParted: boolean }[] {
    const all = was.find(id).slice(0, 1)
    for (const { id: earlier } of all) if (all.length < most) all.push(...was.find(earlier).slice(0, 1))
    return all
  }
  const timesParted = (id: ID) => lineage(id).filter((step) => step.isParted).length

  return {
    lineage,
    stands,
    hasBecome: (id: ID) => became.find(id).map((step) => step.id),
    /** All that a letter was and is, itself included. */
    family(id: ID): ID[] {
      const all = [lineage(id).at(-1)?.id ?? id]
      for (const one of all) if (all.length < most) for (const next of became.find(one)) all.push(next.id)
      return all
    },
    /** Of two copies the one that stays, the same on every page. A line that was parted or joined is not made whole again. */
    compare: (one: ID, other: ID): number =>
      timesParted(other) - timesParted(one) || one.client - other.client || one.clock - other.clock,
    /** What has come from others since this was asked last. */
    takeArrived(): Copied[] {
      const taken = arrived
      arrived = []
      return taken
    },
    write(copied: Copied[]): void {
      if (copied.length === 0) return
      for (const one of copied) add(one)
      log.push([
        copied.flatMap((one) => [
          one.from.client,
          one.from.clock,
          one.to.client,
          one.to.clock,
          one.length,
          Number(one.isParted),
        ]),
      ])
    },
  }
}
