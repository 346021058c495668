import { type Doc, UndoManager, type Map as SharedMap } from 'yjs'
import { parts, type Write } from '~/modules/sheets/model/openSheet'

/** What people change in a workbook, beside the version that is stored: each value under a key of its own. */
export type SharedBook = {
  undo: UndoManager
  /** One step of one's own, or more of the last one. */
  write: (writes: Write[], goesOn?: boolean) => void
  /** All that was changed since the log began. */
  all: () => Write[]
  stop: () => void
}

const own = 'sheet'
/** Not a change, but what a change takes the place of. */
const known = 'known'

export function shareBook(
  ydoc: Doc,
  read: (part: Write[0], key: string) => unknown,
  receive: (writes: Write[]) => void,
): SharedBook {
  const maps = new Map(parts.map((part) => [part, ydoc.getMap<unknown>(part)]))
  const mapOf = (part: Write[0]) => maps.get(part) as SharedMap<unknown>

  const all = () => {
    const writes: Write[] = []
    for (const part of parts) for (const [key, value] of mapOf(part)) writes.push([part, key, value ?? null])
    return writes
  }

  const follow: Parameters<typeof ydoc.on<'afterTransaction'>>[1] = ({ changed, origin }) => {
    if (origin === known) return
    const writes: Write[] = []
    for (const part of parts) {
      const map = mapOf(part)
      for (const key of changed.get(map as never) ?? [])
        if (key !== null) writes.push([part, key, map.get(key) ?? null])
    }
    if (writes.length > 0) receive(writes)
  }
  ydoc.on('afterTransaction', follow)
  const undo = new UndoManager([...maps.values()], { trackedOrigins: new Set([own]), captureTimeout: 0 })

  return {
    undo,
    all,
    write(writes, goesOn = false) {
      if (writes.length === 0) return
      undo.captureTimeout = goesOn ? Infinity : 0
      // Undo has to find here what was there before, as others may have opened a later version.
      ydoc.transact(() => {
        for (const [part, key] of writes) if (!mapOf(part).has(key)) mapOf(part).set(key, read(part, key) ?? null)
      }, known)
      ydoc.transact(() => {
        for (const [part, key, value] of writes) mapOf(part).set(key, value ?? null)
      }, own)
    },
    stop: () => ydoc.off('afterTransaction', follow),
  }
}
