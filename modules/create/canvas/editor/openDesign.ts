import type { DesignPage } from '~/modules/create/canvas/document/design'
import {
  createDesignPersistence,
  type DesignPersistenceState,
} from '~/modules/create/canvas/document/designPersistence'
import { type Change, createDesignStore, type DesignStore } from '~/modules/create/canvas/document/designStore'
import { createObservable, type Observable } from '~/modules/create/canvas/document/observable'
import { createDesignHistory, type HistoryState } from '~/modules/create/canvas/history/designHistory'
import { Camera } from '~/modules/create/canvas/stage/Camera'
import type { EditorState } from './editorState'

export type OpenDesign = {
  store: DesignStore
  camera: Camera
  state: Observable<EditorState>
  history: Observable<HistoryState>
  persistence: DesignPersistenceState
  isReadOnly: boolean
  /** Runs a command as one step of undo, and chooses what it names. */
  run: (change: Change | undefined, select?: string[]) => boolean
  /** Changes while a value is still being dragged or typed; all of it is one step, which `settle` ends. */
  runLive: (change: Change) => void
  settle: () => void
  undo: () => void
  redo: () => void
  update: (next: Partial<EditorState>) => void
  select: (ids: string[], enteredId?: string) => void
  /** What a running gesture or a text being written would still do is done first. */
  commitInteraction: () => void
  /** Set by whoever has something to finish; gives back how to leave again. */
  onCommit: (finish: () => void) => () => void
}

/** A design with all that an editor keeps beside it, outside of React. */
export function openDesign(pages: DesignPage[], isReadOnly = false): OpenDesign {
  const store = createDesignStore(pages, () => !isReadOnly)
  const state = createObservable<EditorState>({ pageId: pages[0]?.id ?? '', selectedIds: [], tool: 'select' })
  const history = createDesignHistory(store, state)
  const persistence = createDesignPersistence()
  const finishers = new Set<() => void>()
  const update = (next: Partial<EditorState>) => state.set({ ...state.get(), ...next })

  /** Nothing stays chosen that is no longer there, and a page that is gone gives way to its neighbour. */
  function keepInPlace(): void {
    const { pageId, selectedIds, enteredId } = state.get()
    const kept = selectedIds.filter(store.find)
    const page = store.page(pageId) ?? store.pages.get()[0]
    if (kept.length === selectedIds.length && page?.id === pageId && (!enteredId || store.find(enteredId))) return
    const entered = enteredId && store.find(enteredId) ? enteredId : undefined
    update({ pageId: page?.id ?? '', selectedIds: kept, enteredId: entered })
  }
  // After the history, which has to know what was chosen before.
  store.onChange(({ from }) => {
    if (from !== 'opening') persistence.markDirty()
    keepInPlace()
  })

  function commitInteraction(): void {
    for (const finish of finishers) finish()
    history.resumeHistory()
  }

  return {
    store,
    state,
    persistence,
    isReadOnly,
    history: history.names,
    camera: new Camera(),
    update,
    commitInteraction,
    settle: history.resumeHistory,
    run(change, select) {
      history.resumeHistory()
      const isChanged = !!change && store.applyChange(change, 'person')
      if (select && isChanged) update({ selectedIds: select, tool: 'select' })
      return isChanged
    },
    runLive(change) {
      history.suppressHistory()
      store.applyChange(change, 'person')
    },
    undo() {
      commitInteraction()
      history.undo()
    },
    redo() {
      commitInteraction()
      history.redo()
    },
    select: (selectedIds, enteredId) => update({ selectedIds, enteredId }),
    onCommit(finish) {
      finishers.add(finish)
      return () => finishers.delete(finish)
    },
  }
}
