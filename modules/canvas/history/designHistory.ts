import type { ChangeEvent, DesignStore } from '~/modules/canvas/document/designStore'
import { createObservable, type Observable } from '~/modules/canvas/document/observable'
import type { EditorState } from '~/modules/canvas/editor/editorState'
import { translations } from '~/packages/core/translations'
import { CommandHistory } from './CommandHistory'
import { applicableActions, undoStepBetween } from './undoSteps'

/** The names of the steps that can be taken back and made again. */
export type HistoryState = { undo?: string; redo?: string }

type Place = Pick<EditorState, 'pageId' | 'selectedIds' | 'enteredId'>
type Started = { before: ChangeEvent['before']; place: Place; label?: ChangeEvent['label'] }

export type DesignHistory = {
  names: Observable<HistoryState>
  undo: () => void
  redo: () => void
  /** From now on all changes are one step, until the history resumes. */
  suppressHistory: () => void
  resumeHistory: () => void
}

/** One undo for a person's every change, wherever it was made, with what was chosen before it. */
export function createDesignHistory(store: DesignStore, state: Observable<EditorState>): DesignHistory {
  const steps = new CommandHistory<DesignStore>()
  const names = createObservable<HistoryState>({})
  let started: Started | undefined
  steps.setOnChange(() => names.set({ undo: steps.getUndoName(), redo: steps.getRedoName() }))

  function record({ label, before, after }: Omit<ChangeEvent, 'from'>, place: Place): void {
    const step = undoStepBetween(before, after)
    if (!step.again.length) return
    const play = (actions: typeof step.back) =>
      store.applyChange({ label, actions: applicableActions(store.pages.get(), actions) }, 'undo')
    const choose = (ids: string[]) =>
      state.set({ ...state.get(), ...place, selectedIds: ids.filter(store.find), editingId: undefined })
    const added = step.again
      .flatMap((action) => (action.type === 'ADD_ELEMENT' ? action.elements : []))
      .filter(({ parentId }) => parentId === place.enteredId)
    let isDone = true
    // The change is made already: only later runs of the step make it again.
    const execute = () => {
      if (isDone) {
        isDone = false
        return
      }
      play(step.again)
      choose(added.length ? added.map(({ id }) => id) : place.selectedIds)
    }
    const undo = () => {
      play(step.back)
      choose(place.selectedIds)
    }
    steps.execute({ name: translations.t(label.key, label.english), execute, undo }, store)
  }

  const placeNow = (): Place => {
    const { pageId, selectedIds, enteredId } = state.get()
    return { pageId, selectedIds, enteredId }
  }
  store.onChange((event) => {
    if (event.from !== 'person') return
    if (started) started.label = event.label
    else record(event, placeNow())
  })

  return {
    names,
    undo: () => steps.undo(store),
    redo: () => steps.redo(store),
    suppressHistory() {
      started ??= { before: store.pages.get(), place: placeNow() }
    },
    resumeHistory() {
      const finished = started
      started = undefined
      const after = store.pages.get()
      if (finished?.label && finished.before !== after) {
        record({ label: finished.label, before: finished.before, after }, finished.place)
      }
    },
  }
}
