import type { Caller } from './database/database'
import { isVisitor, limits } from './limits'
import { networkOf } from './networkOf'

/** The bytes that this process keeps for each sender, over all that they have open. */
const kept = new Map<string, number>()

type Kind = 'kept' | 'keptMail' | 'bodies' | 'onTheirWay'
type Owner = { name: string; most: number }

function ownerOf(caller: Caller, kind: Kind): Owner {
  const { sub, seat } = caller.claims
  const name = [sub, seat].find((id) => typeof id === 'string') ?? networkOf(caller.from ?? '')
  return { name: `${kind} ${name}`, most: limits[kind][isVisitor(caller) ? 'visitor' : 'person'] }
}

/** What one socket, form or mail has this process keep of all that its sender may. */
export type MemoryShare = {
  /** Keeps so many bytes under this key, in place of those before. False: the sender has too much already. */
  keep: (key: unknown, bytes: number) => boolean
  /** From now on all of it is kept for somebody else: who has shown who they are. */
  handTo: (caller: Caller) => boolean
  end: () => void
}

export function newMemoryShare(caller: Caller, kind: Kind = 'kept'): MemoryShare {
  const parts = new Map<unknown, number>()
  let owner = ownerOf(caller, kind)
  let sum = 0
  let isOver = false

  function add(bytes: number): boolean {
    const all = (kept.get(owner.name) ?? 0) + bytes
    if (bytes > 0 && all > owner.most) return false
    if (all > 0) kept.set(owner.name, all)
    else kept.delete(owner.name)
    sum += bytes
    return true
  }

  return {
    keep(key, bytes) {
      if (isOver || !add(bytes - (parts.get(key) ?? 0))) return false
      if (bytes > 0) parts.set(key, bytes)
      else parts.delete(key)
      return true
    },
    handTo(next) {
      const all = sum
      add(-all)
      owner = ownerOf(next, kind)
      return add(all)
    },
    end() {
      add(-sum)
      parts.clear()
      isOver = true
    },
  }
}
