import { translations } from '~/packages/core/translations'
import type { PersistenceState } from './persistence'

/** Only what the person asks for saves a design without changes. */
export type SaveReason = 'manual' | 'autosave'
/** Nothing where nothing was saved, or where the save came to neither a good nor a bad end. */
export type SaveResult = boolean | undefined
export type SaveDocument = (reason: SaveReason) => Promise<SaveResult>

type Inputs = {
  persistence: PersistenceState
  /** Finishes what is being done, so that it is saved as well. */
  commitInteraction: () => void
  performSave: (isAutosave: boolean) => Promise<SaveResult>
  onSaved?: () => void
}

/** One save at a time. All who ask while it runs get the answer of one further save, made for the last of them. */
export function createSaveDocument({ persistence, commitInteraction, performSave, onSaved }: Inputs): SaveDocument {
  let isBusy = false
  let pending: SaveReason | undefined
  let waiting: ((result: SaveResult) => void)[] = []

  async function attempt(reason: SaveReason): Promise<SaveResult> {
    try {
      const result = await performSave(reason === 'autosave')
      if (result === true) {
        persistence.markSaved()
        onSaved?.()
      } else if (result === false) persistence.markSaveFailed(translations.t('common:saving.failed', 'Save failed'))
      return result
    } catch (error) {
      const unknown = translations.t('common:saving.unknownError', 'Unknown save error')
      persistence.markSaveFailed(error instanceof Error ? error.message : unknown)
      return false
    }
  }

  function followUp(): void {
    isBusy = false
    const [reason, requesters] = [pending, waiting]
    pending = undefined
    waiting = []
    const settle = (result: SaveResult) => {
      for (const requester of requesters) requester(result)
    }
    if (!reason) return settle(undefined)
    setTimeout(() => void saveDocument(reason).then(settle, () => settle(undefined)))
    return undefined
  }

  async function saveDocument(reason: SaveReason): Promise<SaveResult> {
    commitInteraction()
    if (!persistence.state.get().isDirty && reason !== 'manual') return undefined
    if (isBusy) {
      pending = reason
      return new Promise((resolve) => waiting.push(resolve))
    }
    isBusy = true
    persistence.markSaveStarted()
    try {
      return await attempt(reason)
    } finally {
      followUp()
    }
  }
  return saveDocument
}
