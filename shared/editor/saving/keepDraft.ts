import { isLoggingOut } from '~/packages/core/identity/signOut'
import type { SharedDocument } from '~/shared/editor/together/sharedDocument'
import { type Draft, findDraft, removeDraft, writeDraft } from './drafts'
import { editorSessionId } from './editorSessionId'
import type { PersistenceState } from './persistence'

const pause = 1000
const longest = 15_000
const lockOf = (session: string) => `editor-session-${session}`

/** A draft that a tab still works on is no lost work, and neither is one that was saved after all. */
export async function findLostDraft<Content>(
  documentId: string,
  stored: () => Content,
): Promise<Draft<Content> | undefined> {
  const draft = await findDraft<Content>(documentId)
  if (!draft || JSON.stringify(draft.content) === JSON.stringify(stored())) return undefined
  const { held = [] } = (await navigator.locks?.query()) ?? {}
  return held.some(({ name }) => name === lockOf(draft.session)) ? undefined : draft
}

type Kept<Content> = {
  id: string
  editorType: string
  row?: unknown
  persistence: PersistenceState
  read: () => Content
  basedOn: () => number | null
  shared?: () => Pick<SharedDocument, 'log' | 'unsent' | 'whole'> | undefined
}

/**
 * Writes down unsaved changes shortly after each, and forgets them when they are saved. Gives back how to stop. Another
 * tab can tell by the lock that this one is still open.
 */
export function keepDraft<Content>(kept: Kept<Content>): () => void {
  const { id, editorType, row, persistence, read, basedOn, shared } = kept
  // A tab may open a document again and again, and a copied tab has the same name.
  const session = `${editorSessionId()}/${crypto.randomUUID()}`
  const closing = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  let wasDirty = false
  let written: number | undefined
  /** What takes long to read is read less often, so that somebody who types notices nothing of it. */
  let rest = pause

  function write(event?: Event): void {
    clearTimeout(timer)
    timer = undefined
    const { isDirty, lastChangedAt } = persistence.state.get()
    if (!isDirty || isLoggingOut()) return
    written = lastChangedAt
    const together = shared?.()
    const unsent = together?.unsent()
    // It is long, and wanted only by a page that opens without a connection.
    const whole = together && (unsent || event) && { whole: together.whole() }
    const parts = together && { shared: { log: together.log, unsent, ...whole } }
    const began = performance.now()
    const content = read()
    rest = Math.min(Math.max(pause, (performance.now() - began) * 100), longest)
    const draft = { editorType, session, basedOn: basedOn(), content, row, ...parts }
    void writeDraft(id, draft).then(persistence.markKept)
  }

  function follow(): void {
    const { isDirty, lastChangedAt } = persistence.state.get()
    if (isDirty && lastChangedAt !== written) timer ??= setTimeout(write, rest)
    else if (!isDirty && wasDirty) {
      clearTimeout(timer)
      timer = undefined
      void removeDraft(id)
    }
    wasDirty = isDirty
  }

  const hold = () => new Promise<void>((resolve) => closing.signal.addEventListener('abort', () => resolve()))
  void navigator.locks?.request(lockOf(session), { ifAvailable: true }, hold)
  const stopFollowing = persistence.state.subscribe(follow)
  // What is written while a page goes may come too late; while it asks whether to stay there is time.
  window.addEventListener('beforeunload', write, { signal: closing.signal })
  window.addEventListener('pagehide', write, { signal: closing.signal })
  return () => {
    stopFollowing()
    write()
    closing.abort()
  }
}
