import type { Doc } from 'yjs'

/** What a document holds beside its text, such as its paper. Values become JSON. */
export type Details = { [name: string]: { get: () => unknown; receive: (value: never) => void } }

const ownChange = 'details'
const mapOf = (ydoc: Doc) => ydoc.getMap<unknown>('details')

export function fillDetails(ydoc: Doc, details: Details): void {
  for (const [name, { get }] of Object.entries(details)) mapOf(ydoc).set(name, get() ?? null)
}

/** Follows what others set. Gives back how to tell them what is set here. */
export function shareDetails(ydoc: Doc, details: Details): () => void {
  const map = mapOf(ydoc)
  const receive = (names: Iterable<string>) => {
    for (const name of names) {
      const value = map.get(name)
      if (JSON.stringify(value) !== JSON.stringify(details[name]?.get() ?? null)) details[name]?.receive(value as never)
    }
  }
  receive(map.keys())
  map.observe(({ keysChanged, transaction }) => {
    if (transaction.origin !== ownChange) receive(keysChanged as Set<string>)
  })
  return () =>
    ydoc.transact(() => {
      for (const [name, { get }] of Object.entries(details))
        if (JSON.stringify(get() ?? null) !== JSON.stringify(map.get(name))) map.set(name, get() ?? null)
    }, ownChange)
}
