import { noteVersion } from '~/shared/editor/versions/versionsData'
import type { OpenPages } from '~/shared/builder/pages/openPages'
import { createObservable, type Observable } from '~/shared/editor/observable'
import type { Saving } from '~/shared/editor/frame/SavedState'
import { countParts } from './historyEntry'

const quiet = 30_000

export type KeptStates = {
  /** Counts those that were kept since the editor opened. */
  count: Observable<number>
  /** Keeps the work as it is now, if it has changed since the last time. */
  keep: () => Promise<void>
  start: () => () => void
}

type Options<Facts> = {
  id: string
  pages: OpenPages<Facts>
  session: Pick<Saving, 'saveDocument'> & { version: () => number | null }
}

/** Keeps a state for the history when work comes to rest, and before much of it changes at once. */
export function createKeptStates<Facts>({ id, pages, session }: Options<Facts>): KeptStates {
  const count = createObservable(0)
  let isChanged = false
  async function keep(): Promise<void> {
    if (!isChanged) return
    const step = pages.lastChange()
    const parts = countParts(pages.read())
    if ((await session.saveDocument('autosave')) === false) return
    const version = session.version()
    if (!version) return
    isChanged = false
    try {
      await noteVersion(id, version, { step, parts })
      count.set(count.get() + 1)
    } catch (error) {
      // The work itself is stored.
      console.warn('The state could not be kept for the history:', error)
    }
  }
  return {
    count,
    keep,
    start() {
      let timer: ReturnType<typeof setTimeout> | undefined
      const leave = pages.onChange(() => {
        isChanged = true
        clearTimeout(timer)
        timer = setTimeout(() => void keep(), quiet)
      })
      return () => {
        clearTimeout(timer)
        leave()
      }
    },
  }
}
