import { changeOffline, findOffline, type OfflineDocument } from '~/packages/core/offline/offlineDatabase'
import { currentOrigin } from '~/packages/core/offline/writeQueue'
import { translations } from '~/packages/core/translations'

/** Unsaved work that lies in this browser: of this person, one for each document. */
export type Draft<Content> = Omit<OfflineDocument, 'content'> & { content: Content }

const longestAge = 30 * 24 * 60 * 60 * 1000

const idOf = (documentId: string) => `${currentOrigin().userId}/${documentId}`

type Written<Content> = Pick<Draft<Content>, 'editorType' | 'session' | 'basedOn' | 'content' | 'row' | 'shared'>

/** What was changed and may not be saved yet. Says whether there was room for it. */
export async function writeDraft<Content>(documentId: string, draft: Written<Content>): Promise<boolean> {
  const row = { ...draft, ...currentOrigin(), id: idOf(documentId), dirty: true, updatedAt: Date.now() }
  try {
    await changeOffline(['documents'], ({ documents }) => {
      documents.put(row)
      // A page that is being closed does not wait for its own answer.
      documents.transaction.commit()
    })
    return true
  } catch {
    return false
  }
}

export async function findDraft<Content>(documentId: string): Promise<Draft<Content> | undefined> {
  const found = await findOffline('documents', idOf(documentId)).catch(() => undefined)
  return found && Date.now() - found.updatedAt <= longestAge ? (found as Draft<Content>) : undefined
}

export async function removeDraft(documentId: string): Promise<void> {
  // A browser without storage has no drafts either.
  await changeOffline(['documents'], ({ documents }) => documents.delete(idOf(documentId))).catch(() => undefined)
}

/** Removes drafts that nobody will ask for any more. */
export async function dropOldDrafts(): Promise<void> {
  const old = IDBKeyRange.upperBound(Date.now() - longestAge)
  await changeOffline(['documents'], ({ documents }) => {
    documents.index('updatedAt').openCursor(old).onsuccess = ({ target }) => {
      const cursor = (target as IDBRequest<IDBCursorWithValue | null>).result
      cursor?.delete()
      cursor?.continue()
    }
  }).catch(() => undefined)
}

/** How long ago a draft was written, in words. */
export function formatDraftAge(timestamp: number, now: number = Date.now()): string {
  const { t } = translations
  const minutes = Math.floor((now - timestamp) / 60_000)
  const hours = Math.floor(minutes / 60)
  if (minutes < 1) return t('editor:canvas.recovery.timeJustNow', 'just now')
  if (hours < 1) return t('editor:canvas.recovery.timeMinutesAgo', '{{count}} min ago', { count: minutes })
  if (hours < 24) return t('editor:canvas.recovery.timeHoursAgo', '{{count}} h ago', { count: hours })
  return t('editor:canvas.recovery.timeDaysAgo', '{{count}} d ago', { count: Math.floor(hours / 24) })
}
