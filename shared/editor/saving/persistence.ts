import { createObservable, type Observable } from '~/shared/editor/observable'

export type PersistenceSnapshot = {
  isDirty: boolean
  isSaving: boolean
  /** Nothing but the work of colleagues waits to be saved, who have stored it already. */
  isForOthers?: boolean
  /** What is not saved lies in this browser, for the next opening. */
  isKept?: boolean
  /** Nothing was ever stored, and there is nothing in it yet that would be lost. */
  isNew?: boolean
  lastSavedAt?: number
  lastChangedAt?: number
  saveError?: string
}

export type PersistenceState = {
  state: Observable<PersistenceSnapshot>
  markDirty: (isForOthers?: boolean) => void
  markSaveStarted: () => void
  markSaved: () => void
  markSaveFailed: (message: string) => void
  markKept: (isKept: boolean) => void
  markNew: () => void
  resetPersistence: () => void
}

export type SavedState = 'saved' | 'new' | 'unsaved' | 'saving' | 'kept' | 'failed'

export function savedStateOf(snapshot: PersistenceSnapshot): SavedState {
  const { isDirty, isSaving, isKept, saveError, isForOthers, isNew } = snapshot
  if (isForOthers) return 'saved'
  if (isSaving) return 'saving'
  if (saveError) return isKept ? 'kept' : 'failed'
  if (isDirty) return 'unsaved'
  return isNew ? 'new' : 'saved'
}

/** Whether all changes are saved. A change made during a save is not covered by it. */
export function createPersistence(now: () => number = Date.now): PersistenceState {
  const state = createObservable<PersistenceSnapshot>({ isDirty: false, isSaving: false })
  let changes = 0
  let saved = 0
  let covered: number | undefined
  const update = (next: Partial<PersistenceSnapshot>) =>
    state.set({ ...state.get(), ...next, isDirty: changes !== saved })
  return {
    state,
    markDirty(isForOthers = false) {
      const isOwnSaved = changes === saved || state.get().isForOthers
      changes += 1
      update({ lastChangedAt: now(), isForOthers: (isForOthers && isOwnSaved) || undefined })
    },
    markSaveStarted() {
      covered = changes
      update({ isSaving: true, saveError: undefined })
    },
    markSaved() {
      saved = covered ?? changes
      covered = undefined
      update({ isSaving: false, lastSavedAt: now(), saveError: undefined, isNew: undefined })
    },
    markSaveFailed: (message) => update({ isSaving: false, saveError: message }),
    markKept(isKept) {
      if ((state.get().isKept ?? false) !== isKept) update({ isKept })
    },
    markNew: () => update({ isNew: true }),
    resetPersistence() {
      changes = saved = 0
      covered = undefined
      state.set({ isDirty: false, isSaving: false })
    },
  }
}
