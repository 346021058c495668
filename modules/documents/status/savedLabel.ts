import type { Translate } from '~/packages/core/translations'
import type { PersistenceSnapshot } from '~/shared/editor/saving/persistence'

export type DocumentSaveStatus = 'idle' | 'saving' | 'saved' | 'saved-local' | 'error'

/** How the last save went. What is changed since is on its way already, and no state of its own. */
export function saveStatusOf({ isSaving, saveError, isKept, lastSavedAt }: PersistenceSnapshot): DocumentSaveStatus {
  if (isSaving) return 'saving'
  if (saveError) return isKept ? 'saved-local' : 'error'
  return lastSavedAt ? 'saved' : 'idle'
}

/** What the header says of it, in the words of how long it is ago. */
export function savedLabel(t: Translate, status: DocumentSaveStatus, savedAt: number | undefined, now: number) {
  if (status === 'saving') return t('editor:header.saving', 'Saving…')
  if (status === 'error') return t('editor:header.saveFailed', 'Save failed — retry')
  if (status === 'saved-local') return t('editor:header.savedLocally', 'Saved locally — will sync when reconnected')
  if (!savedAt) return t('editor:header.notSaved', 'Not saved')
  const seconds = Math.floor((now - savedAt) / 1000)
  const minutes = Math.floor(seconds / 60)
  // Nobody counts the hours of last month.
  if (seconds < 30 || minutes >= 24 * 60) return t('editor:header.saved', 'Saved')
  if (seconds < 90) return t('editor:header.savedSecondsAgo', 'Saved {{count}}s ago', { count: seconds })
  if (minutes < 60) return t('editor:header.savedMinutesAgo', 'Saved {{count}}m ago', { count: minutes })
  return t('editor:header.savedHoursAgo', 'Saved {{count}}h ago', { count: Math.floor(minutes / 60) })
}
