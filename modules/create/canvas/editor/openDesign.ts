import type { DesignPage } from '~/modules/create/canvas/document/design'
import {
  createDesignPersistence,
  type DesignPersistenceState,
} from '~/modules/create/canvas/document/designPersistence'
import { type Change, createDesignStore, type DesignStore } from '~/modules/create/canvas/document/designStore'
import { createObservable, type Observable } from '~/modules/create/canvas/document/observable'
import { CommandHistory } from '~/modules/create/canvas/history/CommandHistory'
import { applicableActions, undoStepBetween } from '~/modules/create/canvas/history/undoSteps'
import { Camera } from '~/modules/create/canvas/stage/Camera'
import { translations } from '~/packages/core/translations'

export type Tool = 'select' | 'pan' | 'text' | 'rectangle' | 'ellipse'

/** What the person is doing: it is not saved, and a colleague does something else. */
export type EditorState = {
  pageId: string
  selectedIds: string[]
  /** The container that a double click went into; a click chooses among what lies in it. */
  enteredId?: string
  /** The text that is being written. */
  editingId?: string
  tool: Tool
}

/** The names of the steps that can be taken back and made again. */
export type HistoryState = { undo?: string; redo?: string }

export type OpenDesign = {
  store: DesignStore
  camera: Camera
  state: Observable<EditorState>
  history: Observable<HistoryState>
  persistence: DesignPersistenceState
  isReadOnly: boolean
  /** Runs a command as one step of undo, and chooses what it names. */
  run: (change: Change | undefined, select?: string[]) => boolean
  undo: () => void
  redo: () => void
  update: (next: Partial<EditorState>) => void
  select: (ids: string[], enteredId?: string) => void
  /** What a running gesture or a text being written would still do is done first. */
  commitInteraction: () => void
  /** Set by whoever has something to finish; gives back how to leave again. */
  onCommit: (finish: () => void) => () => void
}

export function openDesign(pages: DesignPage[], isReadOnly = false): OpenDesign {
  const store = createDesignStore(pages, () => !isReadOnly)
  const state = createObservable<EditorState>({ pageId: pages[0]?.id ?? '', selectedIds: [], tool: 'select' })
  const steps = new CommandHistory<DesignStore>()
  const history = createObservable<HistoryState>({})
  const persistence = createDesignPersistence()
  const finishers = new Set<() => void>()
  const update = (next: Partial<EditorState>) => state.set({ ...state.get(), ...next })

  steps.setOnChange(() => history.set({ undo: steps.getUndoName(), redo: steps.getRedoName() }))
  store.onChange(({ from, label, before, after }) => {
    if (from !== 'opening') persistence.markDirty()
    const { pageId, selectedIds, enteredId } = state.get()
    keepInPlace()
    if (from !== 'person') return
    const step = undoStepBetween(before, after)
    let isDone = true
    const play = (actions: typeof step.back) =>
      store.applyChange({ label, actions: applicableActions(store.pages.get(), actions) }, 'undo')
    // The change is made already: only later runs of the step make it again.
    const execute = () => {
      if (isDone) isDone = false
      else play(step.again)
    }
    const undo = () => {
      play(step.back)
      update({ pageId, selectedIds: selectedIds.filter(store.find), enteredId, editingId: undefined })
    }
    steps.execute({ name: translations.t(label.key, label.english), execute, undo }, store)
  })

  /** Nothing stays chosen that is no longer there, and a page that is gone gives way to its neighbour. */
  function keepInPlace(): void {
    const { pageId, selectedIds, enteredId } = state.get()
    const kept = selectedIds.filter(store.find)
    const page = store.page(pageId) ?? store.pages.get()[0]
    if (kept.length === selectedIds.length && page?.id === pageId && (!enteredId || store.find(enteredId))) return
    update({
      pageId: page?.id ?? '',
      selectedIds: kept,
      enteredId: enteredId && store.find(enteredId) ? enteredId : undefined,
    })
  }

  function commitInteraction(): void {
    for (const finish of finishers) finish()
  }

  return {
    store,
    state,
    history,
    persistence,
    isReadOnly,
    camera: new Camera(),
    update,
    commitInteraction,
    run(change, select) {
      const isChanged = !!change && store.applyChange(change, 'person')
      if (select && isChanged) update({ selectedIds: select, tool: 'select' })
      return isChanged
    },
    undo() {
      commitInteraction()
      steps.undo(store)
    },
    redo() {
      commitInteraction()
      steps.redo(store)
    },
    select: (selectedIds, enteredId) => update({ selectedIds, enteredId }),
    onCommit(finish) {
      finishers.add(finish)
      return () => finishers.delete(finish)
    },
  }
}
