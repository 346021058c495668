import { createObservable, type Observable } from './observable'

export type PersistenceSnapshot = {
  isDirty: boolean
  isSaving: boolean
  lastSavedAt?: number
  lastChangedAt?: number
  saveError?: string
}

export type DesignPersistenceState = {
  state: Observable<PersistenceSnapshot>
  markDirty: () => void
  markSaveStarted: () => void
  markSaved: () => void
  markSaveFailed: (message: string) => void
  resetPersistence: () => void
}

/** Whether all changes are saved. A change made during a save is not covered by it. */
export function createDesignPersistence(now: () => number = Date.now): DesignPersistenceState {
  const state = createObservable<PersistenceSnapshot>({ isDirty: false, isSaving: false })
  let changes = 0
  let saved = 0
  let covered: number | undefined
  const update = (next: Partial<PersistenceSnapshot>) =>
    state.set({ ...state.get(), ...next, isDirty: changes !== saved })
  return {
    state,
    markDirty() {
      changes += 1
      update({ lastChangedAt: now() })
    },
    markSaveStarted() {
      covered = changes
      update({ isSaving: true, saveError: undefined })
    },
    markSaved() {
      saved = covered ?? changes
      covered = undefined
      update({ isSaving: false, lastSavedAt: now(), saveError: undefined })
    },
    markSaveFailed: (message) => update({ isSaving: false, saveError: message }),
    resetPersistence() {
      changes = saved = 0
      covered = undefined
      state.set({ isDirty: false, isSaving: false })
    },
  }
}
