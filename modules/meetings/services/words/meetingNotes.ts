import { useSyncExternalStore } from 'react'
import { areWordsWanted, currentCall, followCall } from '~/modules/meetings/services/call/callState'
import type { LiveActionItem } from '~/packages/core/meetings/actionItem'
import { mergeActionItems } from '~/packages/core/meetings/mergeActionItems'
import { writtenWords } from './captions'
import { followActionItems } from './itemExtractor'

/** What was heard in the present meeting, or in the last one. It stays when that is over, to be kept. */
type Notes = { code: string; items: readonly LiveActionItem[]; excluded: ReadonlySet<string>; isReading: boolean }
const empty: Notes = { code: '', items: [], excluded: new Set(), isReading: false }

let notes = empty
let stop: (() => void) | undefined
const listeners = new Set<() => void>()

function change(part: Partial<Notes>): void {
  notes = { ...notes, ...part }
  listeners.forEach((listener) => listener())
}

const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useMeetingNotes = () => useSyncExternalStore(follow, () => notes)

/** Takes notes until the meeting ends, also while the panel is closed. */
export function takeNotes(): void {
  const { code } = currentCall()
  if (notes.code === code && stop) return
  stop?.()
  if (notes.code !== code) change({ ...empty, code })
  const end = followActionItems({
    getText: () => (areWordsWanted(currentCall()) ? writtenWords() : ''),
    onItems: (found) => {
      const { items, excluded } = notes
      change({ items: mergeActionItems(items, found, { nearDuplicates: true, excluded }) })
    },
    onBusyChange: (isReading) => change({ isReading }),
  })
  const unfollow = followCall(() => currentCall().code !== code && stop?.())
  stop = () => {
    end()
    unfollow()
    stop = undefined
    change({ isReading: false })
  }
}

export const noteActions = {
  /** It does not come back, however often it is said. */
  remove: (id: string): void =>
    change({ items: notes.items.filter((one) => one.id !== id), excluded: new Set([...notes.excluded, id]) }),
  forget: (): void => change(empty),
}
